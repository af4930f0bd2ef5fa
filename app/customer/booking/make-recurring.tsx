export { MakeRecurringScreen as default } from '@/areas/plans/repeats/MakeRecurringScreen';
