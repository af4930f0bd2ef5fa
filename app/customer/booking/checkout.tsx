export { CheckoutScreen as default } from '@/areas/fixed-price/CheckoutScreen';
