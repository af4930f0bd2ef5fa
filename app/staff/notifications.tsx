export { StaffNotificationsScreen as default } from '@/areas/notifications/StaffNotificationsScreen';
