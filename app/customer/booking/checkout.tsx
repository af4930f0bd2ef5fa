export { CheckoutScreen as default } from '@/components/fixed-price/CheckoutScreen';
