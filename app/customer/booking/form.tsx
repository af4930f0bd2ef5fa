export { BookingFormScreen as default } from '@/components/fixed-price/BookingFormScreen';
