export { BusinessAccountWorkspaceScreen as default } from '@/areas/plans/business/BusinessAccountWorkspaceScreen';
