import { StyleSheet, View } from 'react-native';

import { Check } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { borderWidth } from '@/components/theme/tokens';

/** The square of a row that can be ticked. The row itself is the control. */
export function CheckSquare({ isChecked, testID }: { isChecked: boolean; testID?: string }) {
  return (
    <View aria-hidden style={[styles.square, isChecked && styles.checked]} testID={testID}>
      {isChecked ? <Check color={obColors.headerInk} size={16} strokeWidth={3} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  square: {
    alignItems: 'center',
    borderColor: obColors.inputEdge,
    borderRadius: 6,
    borderWidth: borderWidth.thick,
    height: 24,
    justifyContent: 'center',
    width: 24,
  },
  checked: { backgroundColor: obColors.action, borderColor: obColors.action },
});
