export { WithdrawScreen as default } from '@/areas/earnings/withdraw/WithdrawScreen';
