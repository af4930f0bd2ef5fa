export { default } from '@/areas/bookings/booking-result/BookingConfirmScreen';
