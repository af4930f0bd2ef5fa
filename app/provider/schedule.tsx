export { ScheduleScreen as default } from '@/areas/jobs/hours/ScheduleScreen';
