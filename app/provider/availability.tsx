export { AvailabilitySettingsScreen as default } from '@/areas/jobs/hours/AvailabilitySettingsScreen';
