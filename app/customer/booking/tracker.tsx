export { default } from '@/areas/bookings/BookingTrackerScreen';
