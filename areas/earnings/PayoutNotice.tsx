import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing, type StatusTone } from '@/components/theme/tokens';

type ToneColours = Record<'backgroundColor' | 'title' | 'borderColor', string>;

const BLUE: ToneColours = {
  backgroundColor: obColors.soft,
  title: obColors.action,
  borderColor: obColors.line,
};

const TONES: Readonly<Record<StatusTone, ToneColours>> = {
  warning: { backgroundColor: obColors.oat, title: obColors.oatInk, borderColor: obColors.line },
  danger: { backgroundColor: obColors.oat, title: obColors.danger, borderColor: obColors.danger },
  success: {
    backgroundColor: obColors.success,
    title: obColors.successInk,
    borderColor: obColors.line,
  },
  info: BLUE,
  action: BLUE,
  neutral: { backgroundColor: obColors.surface, title: obColors.ink, borderColor: obColors.line },
};

type PayoutNoticeProps = {
  tone: StatusTone;
  title?: string;
  /** Beside the title. */
  icon?: IconComponent;
  body: string;
  /** Buttons. */
  children?: ReactNode;
  testID?: string;
};

/** What a Service Provider has to know of their payouts, with what they can do about it. */
export function PayoutNotice({
  tone,
  title,
  icon: Icon,
  body,
  children,
  testID,
}: PayoutNoticeProps) {
  const { title: color, ...box } = TONES[tone];
  return (
    <View
      accessibilityLiveRegion="polite"
      accessibilityRole="alert"
      style={[styles.box, box]}
      testID={testID}
    >
      {title ? (
        <View style={styles.head}>
          {Icon ? (
            <View aria-hidden>
              <Icon color={color} size={20} />
            </View>
          ) : null}
          <Text accessibilityRole="header" style={[styles.title, { color }]}>
            {title}
          </Text>
        </View>
      ) : null}
      <Text style={styles.body}>{body}</Text>
      {children ? <View style={styles.actions}>{children}</View> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    gap: spacing.xs,
    padding: spacing.base,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
  },
  head: { flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.bodyStrong, flexShrink: 1 },
  body: { ...obType.meta, color: obColors.ink },
  actions: {
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    marginTop: spacing.xs,
    rowGap: spacing.xs,
  },
});
