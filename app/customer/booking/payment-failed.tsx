export { default } from '@/areas/bookings/booking-result/PaymentFailedScreen';
