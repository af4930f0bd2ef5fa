export { ServiceAreaScreen as default } from '@/areas/onboarding/area/ServiceAreaScreen';
