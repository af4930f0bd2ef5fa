export { NameStepScreen as default } from '@/components/sign-in/NameStepScreen';
