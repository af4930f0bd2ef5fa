export { ConfigureScreen as default } from '@/components/fixed-price/ConfigureScreen';
