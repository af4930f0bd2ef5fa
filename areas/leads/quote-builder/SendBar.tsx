import { StyleSheet, Text } from 'react-native';

import { sendHint } from '@/areas/leads/quote-builder/quote-fields';
import type { QuoteSend } from '@/areas/leads/quote-builder/useQuoteSend';
import { BottomActionBar } from '@/components/BottomActionBar';
import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';

const CHECK_WORDS = {
  checking: 'Checking if your quote was sent…',
  unconfirmed: "We couldn't confirm your quote. Your details are still here.",
};

type SendBarProps = { send: QuoteSend; missing: readonly string[] };

export function SendBar({ send, missing }: SendBarProps) {
  const missingWords = missing.length > 0 ? sendHint(missing) : null;
  const hint = send.check ? CHECK_WORDS[send.check] : missingWords;
  return (
    <BottomActionBar direction="column">
      {hint ? (
        <Text accessibilityLiveRegion={send.check ? 'polite' : 'none'} style={styles.hint}>
          {hint}
        </Text>
      ) : null}
      <Button
        appearance="original-blue"
        disabled={!send.isReady}
        loading={send.isSending}
        onPress={send.send}
        title="Send quote"
      />
    </BottomActionBar>
  );
}

const styles = StyleSheet.create({ hint: { ...obType.meta, color: obColors.inkBody } });
