export { EditProfileScreen as default } from '@/areas/account/edit-profile/EditProfileScreen';
