export { SignInMethodsScreen as default } from '@/areas/sign-in/SignInMethodsScreen';
