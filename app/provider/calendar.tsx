export { NotBuiltYet as default } from '@/areas/shell/NotBuiltYet';
