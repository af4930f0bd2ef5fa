export { SelfieScreen as default } from '@/areas/onboarding/selfie/SelfieScreen';
