import { Pressable, StyleSheet, Text, View } from 'react-native';

import {
  QUOTE_CHOOSE,
  QUOTE_DECLINE,
  quoteChooseSpoken,
  REQUEST_MESSAGE,
  requestMessageSpoken,
} from '@/areas/job-state/customer-requests-copy';
import { providerNameOf } from '@/areas/quotes/quote-list/quote-card-words';
import { Button, COMPUTER_BUTTON_MAX } from '@/components/Button';
import { Check, MessageSquare } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { Quote } from '@/services/quotes/quote.types';

/** What the customer can do about a quote. What isn't given isn't offered. */
export type QuoteAnswers = {
  onAccept?: () => void;
  onCounterOffer?: () => void;
  onDecline?: () => void;
  onMessage?: () => void;
  busy?: boolean;
  /** A line above the main button. */
  reassurance?: string | null;
};

type QuoteActionsProps = QuoteAnswers & { quote: Quote; answerBy: string | null };

export function QuoteActions({
  quote,
  answerBy,
  onAccept,
  onCounterOffer,
  onDecline,
  onMessage,
  busy = false,
  reassurance,
}: QuoteActionsProps) {
  const name = providerNameOf(quote);
  const hasOpenOffer = quote.latestCounterOffer?.status === 'pending';
  return (
    <View style={styles.actions}>
      {reassurance ? (
        <View style={styles.reassurance} testID="quotes-reassurance">
          <View aria-hidden>
            <Check color={obColors.successInk} size={18} />
          </View>
          <Text style={styles.line}>{reassurance}</Text>
        </View>
      ) : null}
      {onAccept ? (
        <Button
          accessibilityLabel={quoteChooseSpoken(name)}
          appearance="original-blue"
          disabled={busy}
          onPress={onAccept}
          style={styles.widest}
          title={QUOTE_CHOOSE}
        />
      ) : null}
      {onMessage || onCounterOffer || onDecline ? (
        <View style={[styles.row, styles.widest]}>
          <SmallAction
            label={REQUEST_MESSAGE}
            onPress={onMessage}
            spoken={requestMessageSpoken(name)}
            withIcon
          />
          <SmallAction
            disabled={busy}
            label={hasOpenOffer ? 'Edit offer' : 'Counter-offer'}
            onPress={onCounterOffer}
            spoken={`Counter-offer quote from ${name}`}
            testID={`quote-counter-offer-${quote.id}`}
          />
          <SmallAction
            disabled={busy}
            label={QUOTE_DECLINE}
            onPress={onDecline}
            spoken={`Decline quote from ${name}`}
          />
        </View>
      ) : null}
      {answerBy ? <Text style={styles.answerBy}>{answerBy}</Text> : null}
    </View>
  );
}

type SmallActionProps = {
  label: string;
  spoken: string;
  onPress: (() => void) | undefined;
  disabled?: boolean;
  withIcon?: boolean;
  testID?: string;
};

/** Three of these share a row of the narrowest phone. */
function SmallAction({
  label,
  spoken,
  onPress,
  disabled = false,
  withIcon = false,
  testID,
}: SmallActionProps) {
  if (!onPress) return null;
  return (
    <Pressable
      accessibilityLabel={spoken}
      accessibilityRole="button"
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.small, pressed && styles.pressed, disabled && styles.off]}
      testID={testID}
    >
      {withIcon ? (
        <View aria-hidden>
          <MessageSquare color={obColors.action} size={16} />
        </View>
      ) : null}
      <Text maxFontSizeMultiplier={2} style={styles.smallLabel}>
        {label}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  actions: { gap: spacing.md },
  widest: { maxWidth: COMPUTER_BUTTON_MAX },
  reassurance: { flexDirection: 'row', gap: spacing.sm },
  line: { ...obType.meta, color: obColors.inkBody, flex: 1 },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  small: {
    alignItems: 'center',
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.button,
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    flexGrow: 1,
    gap: spacing.xs,
    justifyContent: 'center',
    minHeight: obSize.target,
    paddingHorizontal: spacing.xs,
  },
  pressed: { opacity: 0.7 },
  off: { opacity: 0.5 },
  smallLabel: { ...obType.label, color: obColors.action },
  answerBy: { ...obType.meta, color: obColors.inkBody },
});
