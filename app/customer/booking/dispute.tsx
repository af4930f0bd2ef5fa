export { default } from '@/areas/bookings/dispute/DisputeScreen';
