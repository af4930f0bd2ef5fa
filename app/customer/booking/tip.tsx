export { default } from '@/areas/bookings/tip/TipScreen';
