export { ProviderNotificationsScreen as default } from '@/areas/notifications/NotificationsScreen';
