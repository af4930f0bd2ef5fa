import { StyleSheet, Text } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';

/** Begins a form that takes the place of the pressed button: whoever doesn't see that hears it. */
export const OpenedFormLabel = ({ text }: { text: string }) => (
  <Text accessibilityLiveRegion="polite" style={styles.label}>
    {text}
  </Text>
);

const styles = StyleSheet.create({ label: { ...obType.label, color: obColors.ink } });
