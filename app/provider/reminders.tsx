export { RemindersScreen as default } from '@/areas/provider-tools/reminders/RemindersScreen';
