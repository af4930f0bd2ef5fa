export { default } from '@/areas/account/programmes/ReferralScreen';
