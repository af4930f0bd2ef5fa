export { default } from '@/areas/quotes/confirm-quote/ConfirmQuoteScreen';
