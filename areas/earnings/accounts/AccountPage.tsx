import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { earningsLayout } from '@/areas/earnings/earnings-layout';
import { BottomActionBar } from '@/components/BottomActionBar';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { ScreenHeader } from '@/components/ScreenHeader';
import { SkeletonCard } from '@/components/Skeleton';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

type AccountPageProps = {
  title: string;
  /** Where back leads when there is no previous screen. */
  fallback: string;
  children: ReactNode;
  /** The main button, always in reach. */
  action?: ReactNode;
};

/** What stands around every screen about payout accounts. */
export function AccountPage({ title, fallback, children, action }: AccountPageProps) {
  const { isPhone, isDesktop, isTablet } = useResponsive();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  return (
    <View style={styles.screen}>
      <ScreenHeader fallback={fallback} title={title} />
      <RevealingScrollView
        contentContainerStyle={[
          styles.page,
          isPhone ? gutter : earningsLayout.content(isDesktop, isTablet, 'form'),
        ]}
        keyboardShouldPersistTaps="handled"
        style={styles.filling}
      >
        <View style={styles.column}>
          {children}
          {action && isDesktop ? <View style={styles.wideAction}>{action}</View> : null}
        </View>
      </RevealingScrollView>
      {action && !isDesktop ? (
        <BottomActionBar direction="column" style={isPhone && gutter}>
          {action}
        </BottomActionBar>
      ) : null}
    </View>
  );
}

type LoadingPageProps = Pick<AccountPageProps, 'title' | 'fallback'> & {
  cards?: number;
  spoken?: string;
};

export function LoadingAccountPage({ cards = 2, spoken = 'Loading', ...page }: LoadingPageProps) {
  return (
    <AccountPage {...page}>
      <View accessibilityLabel={spoken} accessible aria-busy>
        {Array.from({ length: cards }, (_, index) => (
          <SkeletonCard key={index} />
        ))}
      </View>
    </AccountPage>
  );
}

/** What a page is about, and the sentence that explains it. */
export function PageWords({
  title,
  body,
  testID,
}: {
  title: string;
  body?: string;
  testID?: string;
}) {
  return (
    <View style={styles.words} testID={testID}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {body ? <Text style={styles.body}>{body}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  filling: { flex: 1 },
  page: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  column: { gap: spacing.lg },
  wideAction: { width: 280 },
  words: { gap: spacing.sm },
  title: { ...obType.titleLarge, color: obColors.ink },
  body: { ...obType.body, color: obColors.inkBody },
});
