import { StyleSheet, View } from 'react-native';

import type { WorkBaseChoice } from '@/areas/places/useWorkBase';
import { Button, type ButtonProps } from '@/components/Button';
import { Input } from '@/components/Input';
import { spacing } from '@/components/theme/tokens';

type PastedPinProps = {
  base: WorkBaseChoice;
  /** No pin can be set yet. */
  disabled?: boolean;
  /** Of its button; a small one is as wide as its words. */
  size?: ButtonProps['size'];
  /** Begins the test ids. */
  testID: string;
};

/** Takes a pin that somebody has copied from Google Maps. */
export const PastedPin = ({ base, disabled = false, size, testID }: PastedPinProps) => (
  <>
    <View style={styles.field}>
      <Input
        appearance="original-blue"
        autoCapitalize="none"
        autoCorrect={false}
        error={base.pasteProblem}
        label="Paste a Google Maps pin or link"
        multiline
        numberOfLines={3}
        onChangeText={base.paste}
        placeholder="Press and hold your spot in Google Maps, then paste here"
        testID={`${testID}-pin-input`}
        value={base.pasted}
      />
    </View>
    <Button
      appearance="original-blue"
      disabled={disabled || base.isLocating || base.pasted.trim() === ''}
      fullWidth={size !== 'sm'}
      onPress={base.confirmPasted}
      size={size}
      style={size === 'sm' && styles.start}
      testID={`${testID}-confirm-pin`}
      title="Confirm pin"
      variant="outline"
    />
  </>
);

const styles = StyleSheet.create({
  // The field brings room below itself.
  field: { marginBottom: -spacing.base },
  start: { alignSelf: 'flex-start' },
});
