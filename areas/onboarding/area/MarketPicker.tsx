import { StyleSheet, Text, View } from 'react-native';

import { useJoinWaitingList } from '@/areas/onboarding/area/useJoinWaitingList';
import type { WorkArea } from '@/areas/onboarding/area/useWorkArea';
import { MissingList } from '@/areas/onboarding/MissingList';
import { Button } from '@/components/Button';
import { SectionTitle } from '@/components/SectionTitle';
import { SelectRow } from '@/components/SelectRow';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

export const MarketPicker = ({ area }: { area: WorkArea }) => (
  <View style={styles.section}>
    <SectionTitle title="Your market" />
    <Markets area={area} />
  </View>
);

function Markets({ area }: { area: WorkArea }) {
  const { data: markets } = area.markets;
  const joinWaitingList = useJoinWaitingList(area);

  if (!markets) return <MissingList name="markets" read={area.markets} />;
  const isEmpty = markets.length === 0;
  return (
    <>
      {isEmpty ? (
        <Text style={styles.text}>No markets are open for applications yet.</Text>
      ) : (
        <View accessibilityLabel="Your market" accessibilityRole="radiogroup" style={styles.rows}>
          {markets.map(({ id, name }) => (
            <SelectRow
              key={id}
              appearance="original-blue"
              kind="radio"
              onPress={() => area.chooseMarket(id)}
              selected={id === area.market?.id}
              title={name}
            />
          ))}
        </View>
      )}
      <Button
        appearance="original-blue"
        fullWidth={false}
        onPress={joinWaitingList}
        size="sm"
        style={isEmpty ? styles.button : [styles.button, styles.plain]}
        title={isEmpty ? "Join 'Coming soon near you'" : "My area isn't listed"}
        variant={isEmpty ? 'outline' : 'ghost'}
      />
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  rows: { gap: spacing.sm },
  text: { ...obType.body, color: obColors.inkBody },
  button: { alignSelf: 'flex-start' },
  // Its words begin where the others do.
  plain: { marginLeft: -spacing.md },
});
