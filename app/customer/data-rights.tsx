export { DataRightsScreen as default } from '@/areas/legal/data-rights/DataRightsScreen';
