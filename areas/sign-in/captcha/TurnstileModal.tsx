import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { buildHtml, CAPTCHA_ORIGIN } from '@/areas/sign-in/captcha/page';
import { Button } from '@/components/Button';
import { Modal } from '@/components/Modal';
import { borderRadius, colors, spacing, typography } from '@/components/theme/tokens';
import { buildSettings } from '@/constants/build-settings';
import { WebPage } from '@/platform/web-view';
import { platformConfig } from '@/services/config/platform-config';
import { fieldsOf } from '@/utils/records';
import { useWindowInsets } from '@/hooks/useWindowInsets';

type TurnstileModalProps = {
  visible: boolean;
  onToken: (token: string) => void;
  onCancel: () => void;
};

/** Asks the person to show that they are one, and hands over the proof or the news that they closed it. */
export function TurnstileModal({ visible, onToken, onCancel }: TurnstileModalProps) {
  return visible ? <ChallengeSheet onToken={onToken} onCancel={onCancel} /> : null;
}

type Phase = 'pending' | 'proof' | 'failed' | 'cancelled' | 'gone';

/** The service's web origin: the site key accepts pages from there. */
const PAGE = /^[a-z]+:\/\/[^/?#]+/i.exec(platformConfig.apiUrl)?.[0] ?? '';

/** Old web views call a page that came as text "about:blank", whatever address it was given. */
const isShownPage = (url: string) => url === PAGE || url === `${PAGE}/` || url === 'about:blank';

function isCaptchaFrame(address: string): boolean {
  if (address === 'about:srcdoc') return true;
  try {
    const url = new URL(address);
    return url.origin === CAPTCHA_ORIGIN && !url.username && !url.password;
  } catch {
    return false;
  }
}

function readMessage(text: string): Record<string, unknown> {
  try {
    return fieldsOf(JSON.parse(text));
  } catch {
    return {};
  }
}

function ChallengeSheet({ onToken, onCancel }: Omit<TurnstileModalProps, 'visible'>) {
  const insets = useWindowInsets();
  const phase = useRef<Phase>('pending');
  const [isLoading, setIsLoading] = useState(true);
  const [hasFailed, setHasFailed] = useState(false);
  const siteKey = buildSettings.turnstileSiteKey;

  useEffect(() => {
    phase.current = 'pending';
    return () => {
      phase.current = 'gone';
    };
  }, []);

  const fail = () => {
    if (phase.current !== 'pending') return;
    phase.current = 'failed';
    setIsLoading(false);
    setHasFailed(true);
  };

  const mayLoad = ({ url, isTopFrame }: { url: string; isTopFrame: boolean }) => {
    if (phase.current !== 'pending') return false;
    if (isShownPage(url) || (!isTopFrame && isCaptchaFrame(url))) return true;
    fail();
    return false;
  };

  const receive = ({ text, url }: { text: string; url: string }) => {
    if (phase.current !== 'pending') return;
    if (!isShownPage(url)) {
      fail();
      return;
    }
    const { type, token } = readMessage(text);
    if (type === 'error') fail();
    if (type !== 'token' || typeof token !== 'string' || !token) return;
    phase.current = 'proof';
    setIsLoading(false);
    onToken(token);
  };

  const cancel = () => {
    if (phase.current !== 'pending' && phase.current !== 'failed') return;
    phase.current = 'cancelled';
    onCancel();
  };

  return (
    <Modal
      aria-label="Quick security check"
      transparent
      animationType="slide"
      onRequestClose={cancel}
      statusBarTranslucent
      navigationBarTranslucent
    >
      <View style={styles.backdrop}>
        <View style={[styles.sheet, { paddingBottom: spacing.xl + insets.bottom }]}>
          <Text accessibilityRole="header" style={styles.title}>
            Quick security check
          </Text>
          <Text style={styles.text}>Complete this check to get your code.</Text>
          <View style={styles.area}>
            {!siteKey || hasFailed ? (
              <Text accessibilityRole="alert" accessibilityLiveRegion="polite" style={styles.error}>
                {siteKey
                  ? "The check didn't load. Try again."
                  : "This check isn't working right now. Try again later."}
              </Text>
            ) : (
              <>
                <WebPage
                  testID="turnstile-webview"
                  html={buildHtml(siteKey)}
                  baseUrl={PAGE}
                  mayLoad={mayLoad}
                  onMessage={receive}
                  onAddressChange={(url) => {
                    if (!isShownPage(url)) fail();
                  }}
                  onNewWindow={fail}
                  onBroken={fail}
                  onLoaded={() => setIsLoading(false)}
                  style={styles.page}
                />
                {isLoading && (
                  <ActivityIndicator
                    accessibilityLabel="Loading"
                    color={colors.primary}
                    style={StyleSheet.absoluteFill}
                  />
                )}
              </>
            )}
          </View>
          <Button title="Cancel" variant="ghost" testID="turnstile-cancel" onPress={cancel} />
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, justifyContent: 'flex-end', backgroundColor: colors.scrim },
  sheet: {
    gap: spacing.sm,
    padding: spacing.lg,
    backgroundColor: colors.surface,
    borderTopLeftRadius: borderRadius.sheet,
    borderTopRightRadius: borderRadius.sheet,
  },
  title: { ...typography.dialogTitle, color: colors.text },
  text: { ...typography.body, color: colors.textSecondary },
  area: {
    minHeight: 90,
    alignItems: 'center',
    justifyContent: 'center',
    marginVertical: spacing.sm,
  },
  page: { width: '100%', height: 90, flexGrow: 0, backgroundColor: 'transparent' },
  error: { ...typography.body, color: colors.error, textAlign: 'center' },
});
