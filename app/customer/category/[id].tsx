export { default } from '@/areas/catalogue/category/CategoryScreen';
