export { default } from '@/areas/bookings/extra-work/ChangeOrderScreen';
