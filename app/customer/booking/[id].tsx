export { default } from '@/areas/bookings/booking-detail/BookingDetailScreen';
