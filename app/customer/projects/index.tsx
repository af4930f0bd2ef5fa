export { ProjectsListScreen as default } from '@/areas/plans/projects/ProjectsListScreen';
