export { CategoriesScreen as default } from '@/areas/onboarding/services/CategoriesScreen';
