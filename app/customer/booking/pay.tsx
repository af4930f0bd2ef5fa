export { default } from '@/areas/bookings/pay/PayScreen';
