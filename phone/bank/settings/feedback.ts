import { type OneOrMany, toArray } from "../../../src/core/values.ts";
import { SERVICES } from "../../shell/home/services.ts";
import { checkFields } from "../checks.ts";
import type { Handlers } from "../context.ts";

const codeOf = (group: number) => `GROUP_${group + 1}`;

/** The bank's functions for the customer's feedback. */
export const feedback: Handlers<"getListProductCategoryByLevel" | "getAllProvider" | "addFeedbackProcess"> = {
  getListProductCategoryByLevel: (_, { say }) => ({
    productCategoryList: [
      { categoryCode: "DYNAMIC_PRODUCT_ROOT", categoryName: say("Tất cả", "All"), isDisplay: "Y" },
      ...SERVICES.map(({ vi, en, services }, i) => ({
        categoryCode: codeOf(i),
        categoryName: say(vi, en),
        icon: `ic/${services[0]?.icon}.svg`,
        isDisplay: "Y",
      })),
      { categoryCode: "STAFF", categoryName: say("Nội bộ", "Staff"), isDisplay: "N" },
    ],
  }),

  getAllProvider: ({ header }, { say }) => ({
    providerList: SERVICES.filter((_, i) => codeOf(i) === header.categoryCode).flatMap(({ services }) =>
      services.map(({ vi, en, categoryCode }) => ({
        providerCode: categoryCode,
        providerName: say(vi, en),
        providerType: categoryCode,
      })),
    ),
  }),

  addFeedbackProcess({ email, phoneNumber, feedBack, providerName, fileUrl, os, imageType }, context) {
    const { platform, platformVersion } = context.header;
    const photos = toArray(fileUrl as OneOrMany<string>);
    context.checkSignature();
    checkFields(context, {
      email: email === "" || /^\S+@\S+$/.test(email),
      "email, phoneNumber, feedBack, providerName": [email, phoneNumber, feedBack, providerName].every(isEscaped),
      feedBack: feedBack !== "" || photos.length > 0,
      fileUrl: photos.every((photo) => /^[\w+/]+=*$/.test(photo)),
      os: os === `${platform?.toUpperCase()}: ${platformVersion}`,
      imageType: imageType === (platform === "iOS" ? "jpg" : "jpeg"),
    });
    return {};
  },
};

/** True if the text's signs of markup are escaped. */
const isEscaped = (text: string): boolean => !/[<>"']|&(?!amp;|lt;|gt;|quot;|#039;)/.test(text);
