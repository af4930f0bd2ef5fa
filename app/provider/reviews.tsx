export { ProviderReviewsScreen as default } from '@/areas/provider-tools/reviews/ProviderReviewsScreen';
