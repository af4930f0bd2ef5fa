import { useFocusEffect, useLocalSearchParams, useRouter } from 'expo-router';
import { useCallback } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { ObHeaderBand } from '@/areas/frames/ObHeaderBand';
import {
  isForBooking,
  type NextStep,
  outcomeCard,
} from '@/areas/payments/payment-return/outcome-card';
import { MOST_CHECKS, usePaymentCheck } from '@/areas/payments/payment-return/usePaymentCheck';
import { supportChatRoute } from '@/areas/support/support-route-params';
import { Button } from '@/components/Button';
import { LiveBox } from '@/components/LiveBox';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderRadius, layout, spacing } from '@/components/theme/tokens';
import { customerBookingRoute, Routes, withQuery } from '@/constants/routes';
import { useBackButton } from '@/hooks/useBackButton';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useAppProfiles } from '@/services/account/account-profiles.service';
import { switchSideTo } from '@/services/account/switch-side';
import type { PaymentAttempt } from '@/services/payments/payments.service';
import { useSignInIntent } from '@/services/sign-in/sign-in-intent.store';
import { firstRouteValue } from '@/utils/route-params';

const MARK = 80;

/** Where the page of a payment company sends people back to. */
export default function PaymentReturnScreen() {
  const { attempt, attemptId, result } = useLocalSearchParams();
  const reference = firstRouteValue(attempt) || firstRouteValue(attemptId);
  const wasLeft = firstRouteValue(result).toLowerCase() === 'cancel';
  return <PaymentReturn key={`${reference} ${wasLeft}`} reference={reference} wasLeft={wasLeft} />;
}

function PaymentReturn({ reference, wasLeft }: { reference: string; wasLeft: boolean }) {
  const router = useRouter();
  const insets = useSafeAreaInsets();
  const gutter = usePhoneGutter();
  const { outcome, check, attempt, checkAgain } = usePaymentCheck(reference, wasLeft);
  const asCustomer = useAsCustomer(attempt);
  const steps = useNextSteps(attempt, checkAgain, asCustomer);
  const isSignedOut = outcome === 'signed_out';
  useFocusEffect(
    useCallback(() => {
      if (!isSignedOut) return;
      // Every way from here leads to sign-in, and from there back to this payment.
      const page = withQuery(Routes.PAYMENT_RETURN, 'attempt', reference);
      useSignInIntent.getState().setReturnTo(wasLeft ? withQuery(page, 'result', 'cancel') : page);
    }, [isSignedOut, reference, wasLeft]),
  );
  useBackButton(steps.open.go);

  return (
    <View style={styles.screen}>
      <ObHeaderBand
        backLabel="Back"
        gutter={gutter}
        idPrefix="payment-return"
        insetTop={insets.top}
        onBack={steps.open.go}
        onBell={asCustomer(() => router.push(Routes.CUSTOMER.NOTIFICATIONS))}
        onHelp={asCustomer(() => router.push(Routes.CUSTOMER.HELP))}
        title="Payment status"
      />
      <ScrollView
        contentContainerStyle={[
          styles.page,
          { paddingBottom: insets.bottom + spacing.lg, paddingHorizontal: gutter },
        ]}
      >
        {outcome === 'confirming' ? (
          <Confirming check={check} />
        ) : (
          <Outcome card={outcomeCard(outcome, attempt)} steps={steps} />
        )}
      </ScrollView>
    </View>
  );
}

type AsCustomer = (open: () => void) => () => void;

/**
 * Whoever paid did so as a customer. Where the phone had ended the app behind the payment page, it has begun anew, and
 * somebody with two profiles may be on the other side.
 */
function useAsCustomer(attempt: PaymentAttempt | null): AsCustomer {
  const { profiles } = useAppProfiles();
  const isCustomer = attempt !== null || profiles.some(({ kind }) => kind === 'customer');
  return (open) => () => {
    if (isCustomer) switchSideTo('customer');
    open();
  };
}

type Steps = Readonly<Record<NextStep, { title: string; go: () => void }>>;

function useNextSteps(
  attempt: PaymentAttempt | null,
  checkAgain: () => void,
  asCustomer: AsCustomer,
): Steps {
  const router = useRouter();
  const bookingId = attempt?.bookingId;
  // Down to the form that led to the payment page, as it was left; in place of this screen where there is none.
  const payBooking = { pathname: Routes.CUSTOMER.BOOKING_PAY, params: { bookingId } };
  const openBookings = asCustomer(() => router.replace(Routes.TABS.BOOKINGS));
  const wallet = {
    title: 'Open wallet',
    go: asCustomer(() => router.replace(Routes.TABS.WALLET)),
  };
  const booking = {
    title: 'Open booking',
    go: bookingId
      ? asCustomer(() => {
          // The way back from the booking doesn't lead to its payment any more.
          router.dismissTo(payBooking);
          router.dismissTo(customerBookingRoute(bookingId));
        })
      : openBookings,
  };
  return {
    open: isForBooking(attempt) ? booking : wallet,
    wallet,
    bookings: { title: 'Go to bookings', go: openBookings },
    pay: {
      title: 'Try paying again',
      go: asCustomer(() => router.dismissTo(bookingId ? payBooking : Routes.CUSTOMER.WALLET)),
    },
    check: { title: 'Check again', go: checkAgain },
    signIn: { title: 'Sign in', go: () => router.push(Routes.AUTH.LOGIN) },
    help: {
      title: 'Get payment help',
      go: asCustomer(() =>
        router.push(
          supportChatRoute({
            bookingId,
            type: 'payment_issue',
            subject: 'Help checking my payment status',
          }),
        ),
      ),
    },
  };
}

const Confirming = ({ check }: { check: number }) => (
  <View
    accessibilityLabel="Confirming payment"
    accessibilityRole="progressbar"
    style={styles.card}
    testID="payment-return-confirming"
  >
    <View style={styles.mark}>
      <ActivityIndicator
        accessibilityLabel="Confirming payment"
        color={obColors.action}
        size="large"
      />
    </View>
    <Words
      text="We are checking your payment now. Please wait a moment while it updates."
      title="Confirming payment"
    />
    <Text style={styles.count}>{`Check ${check} of ${MOST_CHECKS}`}</Text>
  </View>
);

function Outcome({ card, steps }: { card: ReturnType<typeof outcomeCard>; steps: Steps }) {
  const { icon: Icon, iconColor = obColors.oatInk, iconGround = obColors.card } = card;
  return (
    <View style={styles.card} testID={card.testID}>
      <LiveBox accessibilityRole="alert" style={styles.alert}>
        {Icon ? (
          <View aria-hidden style={[styles.mark, { backgroundColor: iconGround }]}>
            <Icon color={iconColor} size={40} />
          </View>
        ) : null}
        <Words text={card.text} title={card.title} />
      </LiveBox>
      <View style={styles.steps}>
        {card.steps.map((step, index) => (
          <Button
            key={step}
            appearance="original-blue"
            onPress={steps[step].go}
            title={steps[step].title}
            variant={index === 0 ? 'primary' : 'outline'}
          />
        ))}
      </View>
    </View>
  );
}

const Words = ({ title, text }: { title: string; text?: string }) => (
  <>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    {text ? <Text style={styles.text}>{text}</Text> : null}
  </>
);

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  page: { flexGrow: 1, justifyContent: 'center', paddingTop: spacing.lg },
  card: {
    alignItems: 'center',
    alignSelf: 'center',
    gap: spacing.sm,
    maxWidth: layout.formMaxWidth,
    width: '100%',
  },
  alert: { alignItems: 'center', gap: spacing.sm },
  mark: {
    alignItems: 'center',
    borderRadius: borderRadius.full,
    height: MARK,
    justifyContent: 'center',
    marginBottom: spacing.sm,
    width: MARK,
  },
  title: { ...obType.titleLarge, color: obColors.ink, textAlign: 'center' },
  text: { ...obType.body, color: obColors.inkBody, textAlign: 'center' },
  count: { ...obType.meta, color: obColors.inkMuted },
  steps: { alignSelf: 'stretch', gap: spacing.md, marginTop: spacing.lg },
});
