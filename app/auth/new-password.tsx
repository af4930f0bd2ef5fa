export { NewPasswordScreen as default } from '@/components/sign-in/NewPasswordScreen';
