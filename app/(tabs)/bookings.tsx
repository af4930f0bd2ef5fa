export { default } from '@/areas/bookings/bookings-list/BookingsScreen';
