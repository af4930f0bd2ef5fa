import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AuthAudienceBanner, type AuthAudience } from '@/areas/frames/AuthAudienceBanner';
import { BrandLockup } from '@/components/BrandLockup';
import { BRAND_BLUE, BrandMark } from '@/components/BrandMark';
import { IconButton } from '@/components/IconButton';
import { ChevronLeft } from '@/components/icons';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { NARROW_WIDTH, obColors, obType, type Appearance } from '@/components/theme/original-blue';
import { colors, layout, spacing, typography } from '@/components/theme/tokens';
import { usePageTitle } from '@/hooks/usePageTitle';
import { useResponsive } from '@/hooks/useResponsive';
import { useAuthStore } from '@/services/session/auth.store';
import { useSignInIntent } from '@/services/sign-in/sign-in-intent.store';

/** The widest that a form grows on windows larger than a phone's. */
const AUTH_FORM_MAX_WIDTH = 440;

type AuthScreenProps = {
  title: string;
  subtitle?: ReactNode;
  onBack?: () => void;
  backLabel?: string;
  /** Names the page in a browser; without it the title does. */
  wideLabel?: string;
  /** Whom the banner speaks to; without it, whom the person said they are. */
  audience?: AuthAudience;
  /** The canvas is white in both appearances, so this changes nothing yet. */
  whiteCanvas?: boolean;
  /** The brand's lockup in place of mark and wordmark. */
  flatBrand?: boolean;
  appearance?: Appearance;
  children?: ReactNode;
  /** Drawn above the screen, such as the human check. */
  overlay?: ReactNode;
  testID?: string;
};

/** The frame of every sign-in and account-access screen: brand, title and one column of controls. */
export function AuthScreen({
  title,
  subtitle,
  onBack,
  backLabel = 'Back',
  wideLabel = title,
  audience,
  flatBrand = false,
  appearance = 'default',
  children,
  overlay,
  testID = 'auth-screen',
}: AuthScreenProps) {
  const insets = useSafeAreaInsets();
  const { width, isPhone } = useResponsive();
  const isAuthenticated = useAuthStore((state) => state.isAuthenticated);
  const wantsServiceProvider = useSignInIntent((state) => state.wantsServiceProvider);
  const isBlue = appearance === 'original-blue';
  usePageTitle(wideLabel);

  return (
    <View style={styles.screen} testID={testID}>
      <RevealingScrollView
        testID={`${testID}-scroll`}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[
          styles.content,
          { paddingTop: insets.top + spacing.base, paddingBottom: insets.bottom + spacing.xl },
          !isPhone && styles.wideContent,
        ]}
      >
        <View testID={`${testID}-workspace`} style={styles.fullWidth}>
          <View testID={`${testID}-form-side`} style={styles.formSide}>
            <View
              testID={`${testID}-form-column`}
              style={[styles.fullWidth, !isPhone && styles.column]}
            >
              {onBack && (
                <IconButton
                  color={isBlue ? obColors.ink : colors.text}
                  icon={ChevronLeft}
                  label={backLabel}
                  onPress={onBack}
                  size={24}
                  style={styles.back}
                  testID={`${testID}-back`}
                />
              )}
              <View testID={`${testID}-logo`} style={styles.logo}>
                {flatBrand || isBlue ? (
                  <BrandLockup
                    tone="onWhite"
                    compact={width < NARROW_WIDTH}
                    testID={`${testID}-lockup`}
                    markTestID={`${testID}-brand-mark`}
                  />
                ) : (
                  <>
                    <BrandMark tone="onLight" size={40} testID={`${testID}-brand-mark`} />
                    <Text style={styles.wordmark}>Dalvenora PH</Text>
                  </>
                )}
              </View>
              {isPhone && !isAuthenticated && (
                <AuthAudienceBanner
                  audience={audience ?? (wantsServiceProvider ? 'service_provider' : 'customer')}
                />
              )}
              <Text accessibilityRole="header" style={isBlue ? styles.blueTitle : styles.title}>
                {title}
              </Text>
              {!!subtitle && (
                <Text style={isBlue ? styles.blueSubtitle : styles.subtitle}>{subtitle}</Text>
              )}
              <View style={styles.form}>{children}</View>
            </View>
          </View>
        </View>
      </RevealingScrollView>
      {overlay}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: obColors.surface },
  content: { flexGrow: 1, paddingHorizontal: layout.gutter },
  wideContent: { justifyContent: 'center', paddingHorizontal: spacing.xl },
  fullWidth: { width: '100%' },
  formSide: { width: '100%', alignItems: 'center' },
  column: { maxWidth: AUTH_FORM_MAX_WIDTH },
  back: { marginLeft: -spacing.md },
  logo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    marginTop: spacing.base,
    marginBottom: spacing.xl,
  },
  wordmark: { ...typography.headline, fontWeight: '700', color: BRAND_BLUE },
  title: { ...typography.largeTitle, color: colors.text, marginBottom: spacing.sm },
  blueTitle: { ...obType.headline, color: obColors.ink, marginBottom: spacing.sm },
  subtitle: { ...typography.body, color: colors.textSecondary, marginBottom: spacing.sm },
  blueSubtitle: { ...obType.body, color: obColors.inkBody, marginBottom: spacing.sm },
  form: { gap: spacing.base, marginTop: spacing.base },
});
