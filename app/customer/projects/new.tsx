export { NewProjectScreen as default } from '@/areas/plans/projects/NewProjectScreen';
