import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { WorkBaseChoice } from '@/areas/places/useWorkBase';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { Check } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type WorkBaseControlsProps = {
  base: WorkBaseChoice;
  /** The spot lies in a market that is open. */
  isUsable: boolean;
  /** What has to come first, in place of the phone's position. */
  missing?: string;
  disabled?: boolean;
  /** The ways for those who aren't where they work from. */
  panel: ReactNode;
  toggleTestID: string;
};

/** The spot that somebody works from: the phone's own position, or a pin. */
export function WorkBaseControls({
  base,
  isUsable,
  missing,
  disabled = false,
  panel,
  toggleTestID,
}: WorkBaseControlsProps) {
  const { pin, isLocating } = base;
  const [showsPanel, setShowsPanel] = useState(false);
  const togglePanel = () => {
    setShowsPanel(!showsPanel);
    base.forgetPasteProblem();
  };
  return (
    <>
      {pin && isUsable ? (
        <View accessible accessibilityLiveRegion="polite" style={styles.set}>
          <Check color={obColors.successInk} size={16} strokeWidth={3} />
          <Text style={styles.setWords}>Location set</Text>
        </View>
      ) : null}
      <Button
        accessibilityHint={missing}
        appearance="original-blue"
        busyTitle="Getting your location…"
        disabled={disabled}
        loading={isLocating}
        onPress={() => void base.locate()}
        title={pin ? 'Update my location' : 'Use my location'}
        variant="outline"
      />
      <FormError appearance="original-blue" text={base.locationProblem} />
      <Button
        appearance="original-blue"
        aria-expanded={showsPanel}
        disabled={isLocating}
        fullWidth={false}
        onPress={togglePanel}
        size="sm"
        style={styles.toggle}
        testID={toggleTestID}
        title={showsPanel ? 'Hide map pin and address search' : 'Pin on map or search address'}
        variant="ghost"
      />
      {showsPanel ? panel : null}
    </>
  );
}

const styles = StyleSheet.create({
  set: {
    alignItems: 'center',
    alignSelf: 'flex-start',
    backgroundColor: obColors.success,
    borderRadius: obRadius.tag,
    flexDirection: 'row',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
  },
  setWords: { ...obType.metaStrong, color: obColors.successInk, flexShrink: 1 },
  // Its words begin where the others do.
  toggle: { alignSelf: 'flex-start', marginLeft: -spacing.md },
});
