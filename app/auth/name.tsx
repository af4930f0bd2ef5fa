export { NameStepScreen as default } from '@/areas/sign-in/NameStepScreen';
