export { CustomerNotificationSettingsScreen as default } from '@/areas/account/notification-settings/NotificationPreferencesScreen';
