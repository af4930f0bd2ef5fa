export { CantGetInScreen as default } from '@/components/account-recovery/CantGetInScreen';
