export { TermsScreen as default } from '@/areas/onboarding/agreement/TermsScreen';
