import {
  APPLICATION_STEPS,
  applicationStepIndex,
  type ApplicationStep,
} from '@/areas/onboarding/application-steps';
import { Routes } from '@/constants/routes';
import type { OnboardingFormState } from '@/services/onboarding/onboarding.store';

const hasLength = (text: string | undefined, least: number) => (text?.trim().length ?? 0) >= least;

type IsFinished = (form: OnboardingFormState) => boolean;

/** What each step needs before a later one may be opened. The last one, the agreement, is never behind another. */
const FINISHED: Readonly<Record<ApplicationStep['key'], IsFinished>> = {
  categories: (form) => hasLength(form.businessName, 2) && form.categoryIds.length > 0,
  'service-area': (form) =>
    Boolean(form.serviceAreaId) &&
    form.latitude !== null &&
    form.longitude !== null &&
    hasLength(form.city, 1) &&
    hasLength(form.province, 1),
  vetting: ({ yearsExperience, vetting }) =>
    yearsExperience !== null &&
    hasLength(vetting.mainSkills, 2) &&
    hasLength(vetting.references[0]?.name, 2) &&
    hasLength(vetting.references[0]?.contact, 5),
  documents: (form) =>
    Boolean(form.governmentIdFrontUri) &&
    Boolean(form.governmentIdBackUri) &&
    (!form.nbiClearanceUri || Boolean(form.nbiExpiryDate)),
  selfie: (form) => Boolean(form.selfieUri),
  terms: () => true,
};

/** The earlier step that has to be finished before this screen, or null. What isn't a step can be opened at any time. */
export function getProviderOnboardingDraftRedirect(
  routeName: string | null,
  form: OnboardingFormState,
): string | null {
  // This address only leads on to the documents.
  const key = routeName === 'identity-verification' ? 'documents' : (routeName ?? '');
  const position = applicationStepIndex(key);
  if (position < 0) return null;
  if (form.selectedRole !== 'provider') return Routes.PROVIDER_ONBOARDING.ROLE_SELECT;
  const earlier = APPLICATION_STEPS.slice(0, position);
  return earlier.find((step) => !FINISHED[step.key](form))?.route ?? null;
}
