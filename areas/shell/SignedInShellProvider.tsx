import { useRouter } from 'expo-router';
import { createContext, use, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ObHeaderBand } from '@/areas/frames/ObHeaderBand';
import { useUnreadNotificationCount } from '@/areas/notifications/useUnreadNotificationCount';
import { SignedInHeaderContext, type ScreenHeaderProps } from '@/components/ScreenHeader';
import { obSize, phoneGutter } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';
import type { Side } from '@/services/account/profile-switch.store';
import { safeBack } from '@/utils/safe-back';

const ShellRoleContext = createContext<Side>('customer');

/** Inside it every plain screen header becomes the blue band of signed-in customers and Service Providers. */
export function SignedInShellProvider({ role, children }: { role: Side; children: ReactNode }) {
  return (
    <ShellRoleContext value={role}>
      <SignedInHeaderContext value={SignedInScreenHeader}>{children}</SignedInHeaderContext>
    </ShellRoleContext>
  );
}

function SignedInScreenHeader({
  title,
  onBack,
  fallback,
  backLabel = 'Back',
  right,
  variant,
  style,
  testID,
  shellIdPrefix,
}: ScreenHeaderProps) {
  const router = useRouter();
  const role = use(ShellRoleContext);
  const insets = useSafeAreaInsets();
  const { width, isDesktop } = useResponsive();
  const unreadCount = useUnreadNotificationCount();

  const goBack = onBack ?? (fallback ? () => safeBack(router, fallback) : undefined);
  return (
    <ObHeaderBand
      idPrefix={shellIdPrefix ?? testID ?? 'screen-header'}
      testID={testID}
      title={title}
      insetTop={insets.top}
      gutter={isDesktop ? obSize.gutterNarrow : phoneGutter(width)}
      showBrand={false}
      collapsed
      unreadCount={unreadCount}
      onBell={() =>
        router.navigate(
          role === 'provider' ? Routes.PROVIDER.NOTIFICATIONS : Routes.CUSTOMER.NOTIFICATIONS,
        )
      }
      onBack={variant === 'large' ? undefined : goBack}
      backLabel={backLabel}
      actionsBeforeBell={right ? <View style={styles.right}>{right}</View> : undefined}
      style={style}
    />
  );
}

const styles = StyleSheet.create({ right: { flexDirection: 'row', alignItems: 'center' } });
