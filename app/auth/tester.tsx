export { TesterSignInScreen as default } from '@/components/sign-in/TesterSignInScreen';
