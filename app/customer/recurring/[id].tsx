export { RecurringDetailScreen as default } from '@/areas/plans/repeats/RecurringDetailScreen';
