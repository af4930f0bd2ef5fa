export { CreateAccountScreen as default } from '@/areas/sign-in/CreateAccountScreen';
