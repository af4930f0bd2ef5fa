export { ChangeOrderFormScreen as default } from '@/areas/jobs/extra-charge/ChangeOrderFormScreen';
