export { default } from '@/areas/bookings/photos/BookingPhotosScreen';
