import type { OneOrMany } from "../../core/values.ts";

export interface ServiceGroup {
  categoryCode?: string;
  categoryName?: string;
  icon?: string;
  description?: string;
  /** "Y" for the groups that customers may see. */
  isDisplay?: string;
}

export interface FeedbackService {
  providerCode?: string;
  providerName?: string;
  providerType?: string;
  description?: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getListProductCategoryByLevel: { request: object; answer: { productCategoryList?: OneOrMany<ServiceGroup> } };
    getAllProvider: { request: { header: { categoryCode: string } }; answer: { providerList?: OneOrMany<FeedbackService> } };
    addFeedbackProcess: {
      request: {
        /** The service that the feedback is about: its type and its own code. */
        header: { categoryCode: string; providerCode: string };
        providerName: string;
        email: string;
        phoneNumber: string;
        appVersion: string;
        os: string;
        feedBack: string;
        /** The photos themselves, as Base64 texts. */
        fileUrl: readonly string[];
        imageType: "jpg" | "jpeg";
      };
      answer: object;
    };
  }
}
