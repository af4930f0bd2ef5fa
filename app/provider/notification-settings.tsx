export { ProviderNotificationSettingsScreen as default } from '@/areas/account/notification-settings/NotificationPreferencesScreen';
