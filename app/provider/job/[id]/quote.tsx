export { lineSubtotalCentavos } from '@/areas/leads/quote-builder/line-items';
export { QuoteBuilderScreen as default } from '@/areas/leads/quote-builder/QuoteBuilderScreen';
