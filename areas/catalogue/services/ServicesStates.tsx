import type { ComponentProps } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PageNotice } from '@/areas/catalogue/PageNotice';
import { SERVICES_LOADING_SLOW } from '@/areas/catalogue/services-copy';
import type { ServicesLayout } from '@/areas/catalogue/services/services-layout';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useIsSlow } from '@/hooks/useIsSlow';

/** How long the list may load before it says so in words. */
const SERVICES_SLOW_LOADING_MS = 4000;

const ROWS = [0, 1, 2, 3, 4, 5];

/** The page in outline, while the services are read for the first time. */
export function ServicesLoading({ layout }: { layout: ServicesLayout }) {
  const isSlow = useIsSlow(SERVICES_SLOW_LOADING_MS);
  return (
    <View style={[styles.loading, { paddingHorizontal: layout.gutter }]} testID="services-loading">
      <View style={styles.lateLine}>
        {isSlow ? (
          <Text accessibilityLiveRegion="polite" style={styles.line} testID="services-loading-slow">
            {SERVICES_LOADING_SLOW}
          </Text>
        ) : null}
      </View>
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

/** What stands in place of services: why there are none, and what to do about it. */
export const ServicesNotice = (props: Omit<ComponentProps<typeof PageNotice>, 'helpTestID'>) => (
  <PageNotice {...props} helpTestID="services-help-cue" />
);

const styles = StyleSheet.create({
  loading: { gap: spacing.base, overflow: 'hidden', paddingTop: spacing.lg },
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  name: { flex: 1 },
  // Its room is there from the start: nothing moves when the line comes.
  lateLine: { minHeight: obType.body.lineHeight },
  line: { ...obType.body, color: obColors.inkBody },
});
