export { QuoteTemplatesScreen as default } from '@/areas/leads/quote-templates/QuoteTemplatesScreen';
