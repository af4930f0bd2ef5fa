import { useRouter } from 'expo-router';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ObHeaderBand, type ObHeaderBandProps } from '@/areas/frames/ObHeaderBand';
import { useUnreadNotificationCount } from '@/areas/notifications/useUnreadNotificationCount';
import { Routes } from '@/constants/routes';

type CustomerHeaderProps = Omit<
  ObHeaderBandProps,
  'insetTop' | 'onBell' | 'onHelp' | 'unreadCount'
>;

/** The header band with a customer's notifications and help. */
export function CustomerHeader(band: CustomerHeaderProps) {
  const router = useRouter();
  return (
    <ObHeaderBand
      {...band}
      insetTop={useSafeAreaInsets().top}
      onBell={() => router.push(Routes.CUSTOMER.NOTIFICATIONS)}
      onHelp={() => router.push(Routes.CUSTOMER.HELP)}
      unreadCount={useUnreadNotificationCount()}
    />
  );
}
