export { RecurringListScreen as default } from '@/areas/plans/repeats/RecurringListScreen';
