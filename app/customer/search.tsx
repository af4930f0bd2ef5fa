export { default } from '@/areas/catalogue/search/SearchScreen';
