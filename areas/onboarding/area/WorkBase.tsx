import { StyleSheet, View } from 'react-native';

import { PinPanel } from '@/areas/onboarding/area/PinPanel';
import type { WorkArea } from '@/areas/onboarding/area/useWorkArea';
import { outsideMarketMessage } from '@/areas/places/outside-market';
import { WorkBaseControls } from '@/areas/places/WorkBaseControls';
import { FormError } from '@/components/FormError';
import { SectionTitle } from '@/components/SectionTitle';
import { spacing } from '@/components/theme/tokens';

/** Where an applicant works from, inside the market that was picked. */
export function WorkBase({ area }: { area: WorkArea }) {
  const { base, markets, market, isOutside } = area;
  return (
    <View style={styles.section}>
      <SectionTitle title="Where you work from" />
      <WorkBaseControls
        base={base}
        disabled={!market}
        isUsable={!isOutside}
        missing={markets.data?.length && !market ? 'Pick your market first.' : undefined}
        panel={<PinPanel area={area} />}
        toggleTestID="service-area-pin-toggle"
      />
      {market && isOutside ? (
        <FormError appearance="original-blue" text={outsideMarketMessage(market.name)} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: spacing.sm } });
