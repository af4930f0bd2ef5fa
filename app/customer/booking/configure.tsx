export { ConfigureScreen as default } from '@/areas/fixed-price/ConfigureScreen';
