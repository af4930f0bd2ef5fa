export { BusinessStatementScreen as default } from '@/areas/plans/business/BusinessStatementScreen';
