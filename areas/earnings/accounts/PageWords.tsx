import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type PageWordsProps = {
  title: string;
  body?: string;
  /** Between the two. */
  children?: ReactNode;
  testID?: string;
};

/** What a page is about, and the sentence that explains it. */
export const PageWords = ({ title, body, children, testID }: PageWordsProps) => (
  <View style={styles.words} testID={testID}>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    {children}
    {body ? <Text style={styles.body}>{body}</Text> : null}
  </View>
);

const styles = StyleSheet.create({
  words: { gap: spacing.sm },
  title: { ...obType.titleLarge, color: obColors.ink },
  body: { ...obType.body, color: obColors.inkBody },
});
