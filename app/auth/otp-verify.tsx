export { OTPVerifyScreen as default } from '@/areas/sign-in/entry/OTPVerifyScreen';
