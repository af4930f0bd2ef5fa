export { default } from '@/areas/bookings/review/ReviewScreen';
