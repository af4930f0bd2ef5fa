export { EmailVerifyScreen as default } from '@/components/sign-in/EmailVerifyScreen';
