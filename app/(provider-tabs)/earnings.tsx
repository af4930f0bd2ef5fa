export { EarningsScreen as default } from '@/areas/earnings/tab/EarningsScreen';
