export { default } from '@/components/services/ServicesScreen';
