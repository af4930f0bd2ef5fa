export { ProviderCalendarScreen as default } from '@/areas/jobs/calendar/ProviderCalendarScreen';
