export { default } from '@/areas/quotes/quote-list/QuotesScreen';
