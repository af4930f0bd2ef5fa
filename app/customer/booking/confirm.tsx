export { default } from '@/components/booking-result/BookingConfirmScreen';
