export { TesterSignInScreen as default } from '@/areas/sign-in/entry/TesterSignInScreen';
