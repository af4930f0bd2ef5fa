export { InsightsScreen as default } from '@/areas/earnings/insights/InsightsScreen';
