export { RoleSelectScreen as default } from '@/areas/onboarding/entry/RoleSelectScreen';
