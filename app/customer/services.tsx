export { default } from '@/areas/catalogue/services/ServicesScreen';
