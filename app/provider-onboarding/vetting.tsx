export { VettingScreen as default } from '@/areas/onboarding/experience/VettingScreen';
