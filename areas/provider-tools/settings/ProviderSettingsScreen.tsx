import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { LogoutRow } from '@/areas/account/LogoutConfirm';
import { AppVersionCheck } from '@/areas/app-update/AppVersionCheck';
import { isTesterFeedbackEnabled, SendFeedbackLink } from '@/areas/feedback/SendFeedbackLink';
import { personName } from '@/areas/frames/ProfileCircle';
import { supportChatRoute } from '@/areas/support/support-route-params';
import { Bell, FileText, KeyRound, Pencil } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { ListRow } from '@/components/ListRow';
import { NamedBox } from '@/components/NamedBox';
import { Screen } from '@/components/Screen';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, layout, spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { platformConfig } from '@/services/config/platform-config';
import { useAuthStore } from '@/services/session/auth.store';
import { formatPHPhone } from '@/utils/ph-phone';

/** A name is checked against papers: support changes it, not the app. */
const CHANGE_DETAILS_CHAT = supportChatRoute({
  type: 'account_issue',
  subject: 'Change my account details',
  description: 'I need help changing my name, mobile number or email.',
});

/** A Service Provider's account details, and the way to everything that can be set. */
export function ProviderSettingsScreen() {
  const { isPhone } = useResponsive();
  const { bottom } = useSafeAreaInsets();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const { PROVIDER } = Routes;
  return (
    <Screen
      fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE}
      title="Settings"
      testID="provider-settings-screen"
    >
      <ScrollView
        contentContainerStyle={[gutter, { paddingBottom: bottom + spacing.lg }]}
        showsVerticalScrollIndicator={false}
      >
        <View
          style={!isPhone && styles.wide}
          testID={isPhone ? undefined : 'provider-settings-wide'}
        >
          <Group title="Account">
            <AccountDetails />
            <LinkRow
              icon={Pencil}
              separator={false}
              title="Change my details"
              to={CHANGE_DETAILS_CHAT}
            />
          </Group>
          <Group title="Notifications">
            <LinkRow
              icon={Bell}
              separator={false}
              title="Notification settings"
              to={PROVIDER.NOTIFICATION_SETTINGS}
            />
          </Group>
          <Group title="Privacy">
            <LinkRow icon={KeyRound} title="Data and privacy" to={PROVIDER.ACCOUNT_MANAGEMENT} />
            <LinkRow icon={FileText} title="My agreement" to={PROVIDER.AGREEMENT} />
            <LinkRow
              icon={FileText}
              separator={false}
              title="Terms and privacy"
              to={Routes.LEGAL}
            />
          </Group>
          <Group title="App">
            <ListRow
              appearance="original-blue"
              separator={isTesterFeedbackEnabled()}
              testID="provider-settings-version"
              title="Version"
              value={platformConfig.appVersion}
            />
            <AppVersionCheck style={styles.update} />
            <SendFeedbackLink last variant="row" />
          </Group>
          <View style={[styles.card, styles.logout]}>
            <LogoutRow testID="provider-settings-logout" />
          </View>
        </View>
      </ScrollView>
    </Screen>
  );
}

function AccountDetails() {
  const user = useAuthStore((state) => state.user);
  const details = {
    Name: user ? personName(user) : '',
    'Mobile number': user?.phone ? formatPHPhone(user.phone) : '',
    Email: user?.email?.trim(),
  };
  return Object.entries(details).map(([title, value]) => (
    <ListRow appearance="original-blue" key={title} subtitle={value || 'Not set'} title={title} />
  ));
}

const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <NamedBox accessibilityLabel={`${title} settings`} role="group">
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    <View style={styles.card}>{children}</View>
  </NamedBox>
);

const styles = StyleSheet.create({
  wide: { alignSelf: 'center', maxWidth: layout.readingMaxWidth, width: '100%' },
  title: {
    ...obType.title,
    color: obColors.ink,
    marginBottom: spacing.sm,
    marginTop: spacing.lg,
  },
  card: {
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    paddingHorizontal: spacing.base,
  },
  update: { paddingVertical: spacing.base },
  logout: { marginTop: spacing.lg },
});
