import { StyleSheet, Text } from 'react-native';

import { NamedBox } from '@/components/NamedBox';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type PlainNoticeProps = { title: string; text: string; spoken?: string };

/** Something to know about what is planned; `spoken` names the block for a screen reader. */
export const PlainNotice = ({ title, text, spoken }: PlainNoticeProps) => (
  <NamedBox accessibilityLabel={spoken} style={styles.notice}>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    <Text style={styles.text}>{text}</Text>
  </NamedBox>
);

const styles = StyleSheet.create({
  notice: { ...obBox.soft, gap: spacing.xs },
  title: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
});
