import type { ServicePage } from "../definition.ts";

/** A page that only lists providers, such as schools. The page that serves the chosen one then opens. */
export const providerChooser: ServicePage = {
  view: "view/payment/tuition",
  page: "payTuitionPage",
  hasMinimum: true,
  isListedOnly: true,
};
