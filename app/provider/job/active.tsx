export { ActiveJobRedirect as default } from '@/areas/jobs/ActiveJobRedirect';
