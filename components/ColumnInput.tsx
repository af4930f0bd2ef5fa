import { StyleSheet, View } from 'react-native';

import { Input, type InputProps } from '@/components/Input';
import { spacing } from '@/components/theme/tokens';

/** An `Input` for columns that space their children: it takes back the room that the field keeps below itself. */
export function ColumnInput(props: Omit<InputProps, 'appearance'>) {
  return (
    <View style={styles.closed}>
      <Input {...props} appearance="original-blue" />
    </View>
  );
}

const styles = StyleSheet.create({ closed: { marginBottom: -spacing.base } });
