export { EmailVerifyScreen as default } from '@/areas/sign-in/entry/EmailVerifyScreen';
