export { JoinInviteScreen as default } from '@/areas/onboarding/invites/JoinInviteScreen';
