export { CreateAccountScreen as default } from '@/components/sign-in/CreateAccountScreen';
