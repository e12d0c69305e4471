import type { ServicePage } from "../definition.ts";

/** Leads to the page that serves the chosen school. Nothing is paid here. */
export const providerChooser: ServicePage = {
  view: "view/payment/tuition",
  page: "payTuitionPage",
  hasMinimum: true,
  isListedOnly: true,
};
