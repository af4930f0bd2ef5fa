import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/Button';
import { obColors, obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Image } from '@/platform/image';

type PickedPhotoProps = {
  uri: string;
  /** Width to height. */
  shape: number;
  changeSpoken: string;
  onChange: () => void;
  disabled: boolean;
};

/** The photo that goes with a form, and the way to another one. */
export const PickedPhoto = ({ uri, shape, changeSpoken, onChange, disabled }: PickedPhotoProps) => (
  <View style={[styles.frame, { aspectRatio: shape }]}>
    <Image aria-hidden contentFit="cover" source={{ uri }} style={styles.photo} />
    <Button
      accessibilityLabel={changeSpoken}
      appearance="original-blue"
      disabled={disabled}
      fullWidth={false}
      onPress={onChange}
      size="sm"
      style={styles.change}
      title="Change"
      variant="secondary"
    />
  </View>
);

const styles = StyleSheet.create({
  frame: {
    alignSelf: 'center',
    backgroundColor: obColors.soft,
    borderRadius: obRadius.photo,
    overflow: 'hidden',
    width: '100%',
  },
  photo: { height: '100%', width: '100%' },
  change: { bottom: spacing.sm, position: 'absolute', right: spacing.sm },
});
