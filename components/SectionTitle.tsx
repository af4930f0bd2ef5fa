import { Pressable, StyleSheet, Text, View } from 'react-native';

import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type SectionTitleProps = {
  title: string;
  testID?: string;
  link?: {
    label: string;
    spoken: string;
    onPress: () => void;
    /** Of a link that opens and closes something below it. */
    isOpen?: boolean;
    testID?: string;
  };
};

/** Heads one section of an original-blue page, with a way to all of it or to more. */
export function SectionTitle({ title, testID, link }: SectionTitleProps) {
  return (
    <View style={styles.row}>
      <Text accessibilityRole="header" style={styles.title} testID={testID}>
        {title}
      </Text>
      {link ? (
        <Pressable
          accessibilityLabel={link.spoken}
          accessibilityRole="button"
          aria-expanded={link.isOpen}
          onPress={link.onPress}
          style={({ pressed }) => [styles.link, pressed && styles.pressed]}
          testID={link.testID}
        >
          <Text style={styles.linkLabel}>{link.label}</Text>
        </Pressable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    justifyContent: 'space-between',
    minHeight: obSize.target,
  },
  title: { ...obType.title, color: obColors.ink, flexShrink: 1 },
  link: {
    alignItems: 'flex-end',
    justifyContent: 'center',
    minHeight: obSize.target,
    minWidth: obSize.target,
  },
  pressed: { opacity: 0.7 },
  linkLabel: { ...obType.label, color: obColors.action },
});
