export { isQuoteLive } from '@/utils/quote-state';
