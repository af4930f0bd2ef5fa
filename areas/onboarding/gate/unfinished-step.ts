import { Routes } from '@/constants/routes';
import type { OnboardingFormState } from '@/services/onboarding/onboarding.store';

const { PROVIDER_ONBOARDING: Paths } = Routes;

const hasLength = (text: string | undefined, least: number) => (text?.trim().length ?? 0) >= least;

type Step = { route: string; isFinished: (form: OnboardingFormState) => boolean };

/** What each step needs before a later one may be opened. The last one, the agreement, is never behind another. */
const STEPS: readonly Step[] = [
  { route: Paths.ROLE_SELECT, isFinished: (form) => form.selectedRole === 'provider' },
  {
    route: Paths.CATEGORIES,
    isFinished: (form) => hasLength(form.businessName, 2) && form.categoryIds.length > 0,
  },
  {
    route: Paths.SERVICE_AREA,
    isFinished: (form) =>
      Boolean(form.serviceAreaId) &&
      form.latitude !== null &&
      form.longitude !== null &&
      hasLength(form.city, 1) &&
      hasLength(form.province, 1),
  },
  {
    route: Paths.VETTING,
    isFinished: ({ yearsExperience, vetting }) =>
      yearsExperience !== null &&
      hasLength(vetting.mainSkills, 2) &&
      hasLength(vetting.references[0]?.name, 2) &&
      hasLength(vetting.references[0]?.contact, 5),
  },
  {
    route: Paths.DOCUMENTS,
    isFinished: (form) =>
      Boolean(form.governmentIdFrontUri) &&
      Boolean(form.governmentIdBackUri) &&
      (!form.nbiClearanceUri || Boolean(form.nbiExpiryDate)),
  },
  { route: Paths.SELFIE, isFinished: (form) => Boolean(form.selfieUri) },
];

/** Where each screen stands among the steps. The others can be opened at any time. */
const POSITIONS: ReadonlyMap<string | null, number> = new Map([
  ['role-select', 0],
  ['categories', 1],
  ['service-area', 2],
  ['vetting', 3],
  ['documents', 4],
  ['identity-verification', 4],
  ['selfie', 5],
  ['terms', 6],
]);

/** The earlier step that has to be finished before this screen, or null. */
export function getProviderOnboardingDraftRedirect(
  routeName: string | null,
  form: OnboardingFormState,
): string | null {
  const position = POSITIONS.get(routeName) ?? 0;
  return STEPS.slice(0, position).find((step) => !step.isFinished(form))?.route ?? null;
}
