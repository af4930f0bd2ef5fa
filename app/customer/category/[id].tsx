export { default } from '@/components/category/CategoryScreen';
