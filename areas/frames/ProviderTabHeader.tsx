import { useRouter } from 'expo-router';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ObHeaderBand, type ObHeaderBandProps } from '@/areas/frames/ObHeaderBand';
import { useUnreadNotificationCount } from '@/areas/notifications/useUnreadNotificationCount';
import { NARROW_WIDTH, phoneGutter } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';

/** In its full size, beside three buttons. */
const ROOM_FOR_THE_BRAND = 375;

/** `unreadCount` is given by a screen that has read it itself. */
type ProviderTabHeaderProps = Pick<
  ObHeaderBandProps,
  'idPrefix' | 'title' | 'collapsed' | 'unreadCount' | 'onBack' | 'actionsBeforeBell'
>;

/** The header band of the Service Provider's tabs. */
export function ProviderTabHeader({ unreadCount, ...band }: ProviderTabHeaderProps) {
  const router = useRouter();
  const { width } = useResponsive();
  const readCount = useUnreadNotificationCount({ enabled: unreadCount === undefined });

  return (
    <ObHeaderBand
      {...band}
      backLabel="Back"
      compact={width < ROOM_FOR_THE_BRAND}
      gutter={phoneGutter(width)}
      insetTop={useSafeAreaInsets().top}
      onBell={() => router.push(Routes.PROVIDER.NOTIFICATIONS)}
      onHelp={() => router.push(Routes.PROVIDER.HELP)}
      showWordmark={width >= NARROW_WIDTH}
      unreadCount={unreadCount ?? readCount}
    />
  );
}
