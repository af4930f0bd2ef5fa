export { PayoutsScreen as default } from '@/areas/earnings/withdraw/PayoutsScreen';
