export { ProjectDetailScreen as default } from '@/areas/plans/projects/ProjectDetailScreen';
