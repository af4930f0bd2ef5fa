export { NotBuiltYet as default } from '@/components/NotBuiltYet';
