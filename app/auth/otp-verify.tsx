export { OTPVerifyScreen as default } from '@/components/sign-in/OTPVerifyScreen';
