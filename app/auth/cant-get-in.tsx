export { CantGetInScreen as default } from '@/areas/sign-in/account-recovery/CantGetInScreen';
