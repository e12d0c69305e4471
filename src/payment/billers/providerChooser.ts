import type { ServicePage } from "../definition.ts";

/** A page that only lists providers, such as schools. The customer pays on the page that opens for the chosen one. */
export const providerChooser: ServicePage = {
  view: "view/payment/tuition",
  page: "payTuitionPage",
  hasMinimum: true,
  requiresListedProvider: true,
};
