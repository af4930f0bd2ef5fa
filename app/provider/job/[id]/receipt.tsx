export { ProviderJobReceiptScreen as default } from '@/areas/jobs/receipt/ProviderJobReceiptScreen';
