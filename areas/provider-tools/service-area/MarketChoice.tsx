import { StyleSheet, Text, View } from 'react-native';

import { areaPlace, isRecruiting } from '@/areas/provider-tools/service-area/area-words';
import type { AreaForm } from '@/areas/provider-tools/service-area/useAreaForm';
import { Button } from '@/components/Button';
import { SelectRow } from '@/components/SelectRow';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** In which market somebody wants to work. One that gathers Service Providers first has a waiting list. */
export function MarketChoice({ form }: { form: AreaForm }) {
  const { markets, market } = form;
  return (
    <View style={styles.section}>
      <Text accessibilityRole="header" style={styles.heading}>
        Market
      </Text>
      <View accessibilityLabel="Market" accessibilityRole="radiogroup" style={styles.section}>
        {markets.map((one) => (
          <SelectRow
            appearance="original-blue"
            key={one.id}
            kind="radio"
            onPress={() => form.chooseMarket(one.id)}
            selected={one.id === market?.id}
            subtitle={areaPlace(one) + (isRecruiting(one) ? ' - Recruiting' : '')}
            title={one.name}
          />
        ))}
      </View>
      {market && isRecruiting(market) ? (
        <View accessibilityLiveRegion="polite" style={styles.banner}>
          <Text style={styles.heading}>{`${market.name} is recruiting providers`}</Text>
          <Text style={styles.text}>
            {`We are building provider supply in ${market.name} before opening customer bookings. Opt in now to be notified first when this market opens.`}
          </Text>
          <Button
            appearance="original-blue"
            fullWidth={false}
            onPress={form.joinWaitingList}
            size="sm"
            style={styles.button}
            testID="provider-area-recruiting-optin"
            title={`Opt in / Join waitlist for ${market.name}`}
          />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  heading: { ...obType.title, color: obColors.ink },
  banner: { ...obBox.soft, gap: spacing.sm },
  text: { ...obType.meta, color: obColors.ink },
  button: { alignSelf: 'flex-start' },
});
