export { SignInMethodsScreen as default } from '@/components/sign-in/SignInMethodsScreen';
