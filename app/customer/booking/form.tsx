export { BookingFormScreen as default } from '@/areas/fixed-price/BookingFormScreen';
