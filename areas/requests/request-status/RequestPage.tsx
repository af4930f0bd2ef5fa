import { skipToken, useQuery } from '@tanstack/react-query';
import { ScrollView, StyleSheet, View } from 'react-native';

import { PostSubmitProfilePrompt } from '@/areas/account/PostSubmitProfilePrompt';
import { REQUEST_CHANGE } from '@/areas/job-state/customer-requests-copy';
import { RequestActionRows } from '@/areas/requests/request-status/RequestActionRows';
import { Answers } from '@/areas/requests/request-status/Answers';
import { Invited } from '@/areas/requests/request-status/Invited';
import { ProvidersStrip } from '@/areas/requests/request-status/ProvidersStrip';
import { RequestHelpCue } from '@/areas/requests/request-status/RequestStates';
import { SentDetails } from '@/areas/requests/request-status/SentDetails';
import { openQuoteCount } from '@/areas/requests/request-status/stage';
import { RequestStanding } from '@/areas/requests/request-status/RequestStanding';
import { SummaryCard } from '@/areas/requests/request-status/SummaryCard';
import type { Request } from '@/areas/requests/request-status/useRequest';
import {
  type RequestActions,
  useRequestActions,
} from '@/areas/requests/request-status/useRequestActions';
import { RecoveryContactOffer } from '@/areas/sign-in/RecoveryContactOffer';
import { BottomActionBar } from '@/components/BottomActionBar';
import { Button } from '@/components/Button';
import { ConfirmModal } from '@/components/ConfirmModal';
import { NamedBox } from '@/components/NamedBox';
import { obColors, obRadius, phoneGutter } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';
import { requestSenderKey } from '@/services/bookings/booking.cache';

const SPLIT_FROM = 900;
const RAIL_WIDTH = 360;

export function RequestPage({ request }: { request: Request }) {
  const { width, isPhone } = useResponsive();
  const actions = useRequestActions(request);
  const gutter = phoneGutter(width);
  const mainButton = actions.main ? (
    <Button
      appearance="original-blue"
      disabled={actions.isPending}
      onPress={actions.main.onPress}
      testID="request-detail-main"
      title={actions.main.title}
    />
  ) : null;

  const status = <RequestStanding request={request}>{isPhone ? null : mainButton}</RequestStanding>;
  const sections = (
    <>
      <ProvidersStrip gutter={gutter} request={request} />
      <Answers request={request} />
      <Invited request={request} />
      <SentDetails request={request} />
      <AfterSending bookingId={request.bookingId} />
    </>
  );
  const more = (
    <View style={styles.more}>
      <RequestActionRows actions={actions} />
      <RequestHelpCue />
    </View>
  );

  return (
    <View style={styles.page}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingHorizontal: gutter }]}
      >
        {width >= SPLIT_FROM ? (
          <View style={styles.split} testID="request-detail-split">
            <View style={styles.column}>
              <SummaryCard request={request} />
              {sections}
            </View>
            <View style={styles.rail} testID="request-detail-side-rail">
              <View style={styles.railCard}>{status}</View>
              {more}
            </View>
          </View>
        ) : (
          <>
            <SummaryCard request={request} />
            {status}
            {sections}
            {more}
          </>
        )}
      </ScrollView>
      {isPhone && mainButton ? (
        <NamedBox accessibilityLabel="Request actions">
          <BottomActionBar>{mainButton}</BottomActionBar>
        </NamedBox>
      ) : null}
      <Questions actions={actions} request={request} />
    </View>
  );
}

/** Only whoever sent the request a moment ago is asked for more: the forms leave the sender's id in the cache. */
function AfterSending({ bookingId }: { bookingId: string }) {
  const { data: owner } = useQuery<string>({
    queryKey: requestSenderKey(bookingId),
    queryFn: skipToken,
  });
  if (!owner) return null;
  return (
    <>
      <PostSubmitProfilePrompt bookingOwner={owner} />
      <RecoveryContactOffer bookingOwner={owner} />
    </>
  );
}

function Questions({ request, actions }: { request: Request; actions: RequestActions }) {
  const answering = {
    loading: actions.isPending,
    onCancel: actions.dismiss,
    onConfirm: actions.confirm,
  };
  const isBooking = request.standing.canCancelBooking;
  const thing = isBooking ? 'booking' : 'request';
  const quotesClose = openQuoteCount(request.status) > 0 ? 'Your quotes will close. ' : '';
  return (
    <>
      <ConfirmModal
        {...answering}
        cancelLabel={`Keep ${thing}`}
        confirmLabel={`Cancel ${thing}`}
        destructive
        message={
          isBooking
            ? 'Nothing has been charged.'
            : 'Service Providers will no longer see it, and nothing has been charged.'
        }
        title={`Cancel this ${thing}?`}
        visible={actions.question === 'cancel'}
      />
      <ConfirmModal
        {...answering}
        cancelLabel="Keep request"
        confirmLabel={REQUEST_CHANGE}
        message={`We cancel this request and copy it into a new one for you to edit. ${quotesClose}Nothing has been charged.`}
        title="Change this request?"
        visible={actions.question === 'change'}
      />
    </>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { gap: spacing.lg, paddingBottom: spacing.xl, paddingTop: spacing.base },
  split: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.xl },
  column: { flex: 1, gap: spacing.lg, minWidth: 0 },
  rail: { gap: spacing.lg, width: RAIL_WIDTH },
  railCard: {
    borderColor: obColors.line,
    borderRadius: obRadius.cardLarge,
    borderWidth: borderWidth.thin,
    padding: spacing.base,
  },
  more: { gap: spacing.base },
});
