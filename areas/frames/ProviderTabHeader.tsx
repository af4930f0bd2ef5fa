import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ObHeaderBand } from '@/areas/frames/ObHeaderBand';
import { useUnreadNotificationCount } from '@/areas/notifications/useUnreadNotificationCount';
import { obSize, NARROW_WIDTH } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';

/** In its full size, beside three buttons. */
const ROOM_FOR_THE_BRAND = 375;

type ProviderTabHeaderProps = {
  idPrefix: string;
  title?: string;
  collapsed?: boolean;
  /** Given by a screen that has read the count itself. */
  unreadCount?: number;
  onBack?: () => void;
  actionsBeforeBell?: ReactNode;
};

/** The header band of the Service Provider's tabs. */
export function ProviderTabHeader({
  idPrefix,
  title,
  collapsed,
  unreadCount,
  onBack,
  actionsBeforeBell,
}: ProviderTabHeaderProps) {
  const router = useRouter();
  const insets = useSafeAreaInsets();
  const { width } = useResponsive();
  const isNarrow = width < NARROW_WIDTH;
  const readCount = useUnreadNotificationCount({ enabled: unreadCount === undefined });

  return (
    <ObHeaderBand
      idPrefix={idPrefix}
      title={title}
      collapsed={collapsed}
      insetTop={insets.top}
      gutter={isNarrow ? obSize.gutterNarrow : obSize.gutter}
      showBrand={!title}
      compact={width < ROOM_FOR_THE_BRAND}
      showWordmark={!isNarrow}
      unreadCount={unreadCount ?? readCount}
      onBell={() => router.push(Routes.PROVIDER.NOTIFICATIONS)}
      onHelp={() => router.push(Routes.PROVIDER.HELP)}
      onBack={onBack}
      backLabel="Back"
      actionsBeforeBell={actionsBeforeBell}
    />
  );
}
