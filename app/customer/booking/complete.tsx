export { default } from '@/areas/bookings/job-done/JobDoneScreen';
