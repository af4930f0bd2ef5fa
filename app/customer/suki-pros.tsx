export { default } from '@/areas/account/programmes/SukiProsScreen';
