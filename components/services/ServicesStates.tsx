import { useRouter } from 'expo-router';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '@/components/Button';
import { ObHelpCue } from '@/components/ObHelpCue';
import type { ServicesLayout } from '@/components/services/services-layout';
import { Skeleton } from '@/components/Skeleton';
import { Routes } from '@/constants/routes';
import { SERVICES_HELP_CUE, SERVICES_LOADING_SLOW } from '@/constants/services-copy';
import { obColors, obRadius, obType } from '@/theme/original-blue';
import { spacing } from '@/theme/tokens';

/** How long the list may load before it says so in words. */
export const SERVICES_SLOW_LOADING_MS = 4000;

const ROWS = [0, 1, 2, 3, 4, 5];

/** The page in outline, while the services are read for the first time. */
export function ServicesLoading({ layout }: { layout: ServicesLayout }) {
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), SERVICES_SLOW_LOADING_MS);
    return () => clearTimeout(timer);
  }, []);

  return (
    <View style={[styles.loading, { paddingHorizontal: layout.gutter }]} testID="services-loading">
      {isSlow ? (
        <Text accessibilityLiveRegion="polite" style={styles.line} testID="services-loading-slow">
          {SERVICES_LOADING_SLOW}
        </Text>
      ) : null}
      <Skeleton width="60%" height={32} borderRadius={obRadius.tag} />
      <Skeleton width="100%" height={52} borderRadius={obRadius.search} />
      {ROWS.map((row) => (
        <View key={row} style={styles.row}>
          <Skeleton
            width={layout.photoWidth}
            height={Math.round((layout.photoWidth * 2) / 3)}
            borderRadius={obRadius.photo}
          />
          <View style={styles.name}>
            <Skeleton width={`${70 - (row % 3) * 12}%`} height={18} borderRadius={obRadius.tag} />
          </View>
        </View>
      ))}
    </View>
  );
}

type ServicesNoticeProps = {
  title: string;
  line: string;
  action?: { label: string; spoken?: string; onPress: () => void; testID?: string };
  /** Tells of a failure or an outcome that nobody asked to see. */
  isAlert?: boolean;
  testID?: string;
};

/** What stands in place of services: why there are none, and what to do about it. */
export function ServicesNotice({ title, line, action, isAlert, testID }: ServicesNoticeProps) {
  return (
    <View
      accessibilityLiveRegion={isAlert ? 'polite' : undefined}
      style={styles.notice}
      testID={testID}
    >
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.line}>{line}</Text>
      <View style={styles.actions}>
        {action ? (
          <Button
            accessibilityLabel={action.spoken}
            appearance="original-blue"
            fullWidth={false}
            onPress={action.onPress}
            testID={action.testID}
            title={action.label}
          />
        ) : null}
        <HelpCue />
      </View>
    </View>
  );
}

function HelpCue() {
  const router = useRouter();
  return (
    <ObHelpCue
      label={SERVICES_HELP_CUE}
      onPress={() => router.push(Routes.CUSTOMER.HELP)}
      testID="services-help-cue"
    />
  );
}

/** In place of the whole page. */
export function ServicesStatePage({
  layout,
  children,
}: {
  layout: ServicesLayout;
  children: ReactNode;
}) {
  return <View style={[styles.page, { paddingHorizontal: layout.gutter }]}>{children}</View>;
}

const styles = StyleSheet.create({
  loading: { gap: spacing.base, overflow: 'hidden', paddingTop: spacing.lg },
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  name: { flex: 1 },
  page: { paddingTop: spacing.lg },
  notice: { gap: spacing.sm, paddingVertical: spacing.base },
  title: { ...obType.titleLarge, color: obColors.ink },
  line: { ...obType.body, color: obColors.inkBody },
  actions: {
    alignItems: 'center',
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.md,
    marginTop: spacing.sm,
  },
});
