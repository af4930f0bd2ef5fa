export { NewPasswordScreen as default } from '@/areas/sign-in/password/NewPasswordScreen';
