import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import {
  AlarmClock,
  IdCard,
  Lock,
  MessageSquare,
  Receipt,
  Star,
  Wrench,
  type IconComponent,
} from '@/components/icons';
import { Screen } from '@/components/Screen';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, layout, spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

type Standard = { icon: IconComponent; title: string; body: string };

const STANDARDS: readonly Standard[] = [
  {
    icon: IdCard,
    title: 'Keep your documents current',
    body: 'Keep your NBI clearance, ID and business details up to date.',
  },
  {
    icon: AlarmClock,
    title: 'Be on time',
    body: 'Arrive in your time window and keep the customer updated.',
  },
  {
    icon: MessageSquare,
    title: 'Communicate clearly and kindly',
    body: 'Reply in the app chat. Harassment or abuse can get you suspended.',
  },
  {
    icon: Receipt,
    title: 'Quote honestly',
    body: 'Quote only work you can do. If it grows, send an extra charge and wait for approval.',
  },
  {
    icon: Lock,
    title: 'Stay on the platform',
    body: 'Keep payments and chat in the app so support has one record. Deals outside the app are a serious violation.',
  },
  {
    icon: Wrench,
    title: 'Stand behind your work',
    body: 'Take before and after photos and fix real issues. Earnings show after the customer confirms or after a set time.',
  },
  {
    icon: Star,
    title: 'How your level works',
    body: 'Jobs done, rating and open disputes count toward your level. Dalvenora reviews each change.',
  },
];

/** What is expected of everybody who works with the app. */
export function ProviderStandardsScreen() {
  const { isPhone } = useResponsive();
  const { bottom } = useSafeAreaInsets();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  return (
    <Screen fallback={Routes.PROVIDER.HELP} title="Service Provider standards">
      <ScrollView
        accessibilityLabel="Service Provider standards list"
        contentContainerStyle={[gutter, { paddingBottom: bottom + spacing.lg }]}
      >
        <View
          style={!isPhone && styles.wide}
          testID={isPhone ? undefined : 'provider-standards-wide'}
        >
          {STANDARDS.map(({ icon: Icon, title, body }, index) => (
            <View key={title} style={[styles.standard, index > 0 && styles.line]}>
              <View aria-hidden>
                <Icon color={obColors.action} size={24} />
              </View>
              <View style={styles.words}>
                <Text style={styles.title}>{title}</Text>
                <Text style={styles.body}>{body}</Text>
              </View>
            </View>
          ))}
          <Text style={styles.note}>
            Repeated or serious violations can lead to suspension or removal.
          </Text>
        </View>
      </ScrollView>
    </Screen>
  );
}

const styles = StyleSheet.create({
  wide: { alignSelf: 'center', maxWidth: layout.readingMaxWidth, width: '100%' },
  standard: { flexDirection: 'row', gap: spacing.base, paddingVertical: spacing.base },
  line: { borderTopColor: obColors.line, borderTopWidth: borderWidth.hairline },
  words: { flex: 1, gap: spacing.xs },
  title: { ...obType.title, color: obColors.ink },
  body: { ...obType.meta, color: obColors.inkBody },
  note: { ...obType.small, color: obColors.inkBody, marginTop: spacing.sm },
});
