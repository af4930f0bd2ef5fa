import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import {
  cancellationWords,
  keepOpenUntilLine,
  payByLine,
} from '@/areas/job-state/customer-booking-copy';
import { requestSentWords } from '@/areas/job-state/customer-requests-copy';
import { notifiedCount } from '@/areas/requests/request-status/stage';
import type { Request } from '@/areas/requests/request-status/useRequest';
import { NamedBox } from '@/components/NamedBox';
import { PulsingDot } from '@/components/PulsingDot';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import {
  isNightAt,
  isPreferredTimePassed,
  manilaDateKey,
  NIGHT_NOTICE,
  preferredTimeWords,
} from '@/services/requests/time-windows';
import { formatAge } from '@/utils/manila-date';

const OPS_REVIEW = 'Our team has been alerted and may contact you to help.';

/** What is happening with the request now. */
export function RequestStanding({ request, children }: { request: Request; children?: ReactNode }) {
  const { status, booking, standing, now, phoneTime } = request;
  const { stage, copy } = standing;
  const isSearching = stage === 'waiting' || stage === 'reopened';
  const sentAt =
    isSearching && !status.stillLooking && notifiedCount(status) > 0 ? status.roundOpenedAt : null;
  const ending =
    stage === 'closed'
      ? cancellationWords({
          status: status.status,
          cancellationReason: status.cancellationReason || booking?.cancellationReason,
        })
      : null;

  return (
    <NamedBox accessibilityLabel="Request status" style={styles.block}>
      <Text accessibilityLiveRegion="polite" accessibilityRole="header" style={styles.title}>
        {copy.title}
      </Text>
      {sentAt ? (
        <View style={styles.live}>
          <PulsingDot size={8} />
          <Text style={styles.liveWords}>{requestSentWords(formatAge(sentAt, phoneTime))}</Text>
        </View>
      ) : null}
      <Line text={copy.body} />
      {standing.isOpen ? <PreferredTimeLines request={request} /> : null}
      <Line text={ending?.sentence} />
      {stage === 'closed' && request.isFreeOfCharge ? <Line text="Nothing was charged." /> : null}
      {stage === 'no_pros' ? (
        <Line strong text={keepOpenUntilLine(status.closesAt, phoneTime)} />
      ) : null}
      {stage === 'payment_pending' && standing.payState === 'pay' ? (
        <Line strong text={payByLine(request.payBy, now)} />
      ) : null}
      {(isSearching || stage === 'no_pros') && status.opsReviewAt ? (
        <Line text={OPS_REVIEW} />
      ) : null}
      {children}
    </NamedBox>
  );
}

function PreferredTimeLines({ request }: { request: Request }) {
  const { preferredTime, config, phoneTime } = request;
  if (!preferredTime) return null;
  const { requestTimeWindows: table, requestAsapAnyHour } = config;
  const isForToday =
    preferredTime.window === 'asap' || preferredTime.date === manilaDateKey(phoneTime);
  return (
    <>
      <Line
        strong
        text={
          isPreferredTimePassed(preferredTime, phoneTime, table)
            ? 'Your time has passed. Wait for a new time, or change your request.'
            : `Your time: ${preferredTimeWords(preferredTime)}`
        }
      />
      {requestAsapAnyHour && isForToday && isNightAt(phoneTime, table) ? (
        <Line text={NIGHT_NOTICE} />
      ) : null}
    </>
  );
}

function Line({ text, strong = false }: { text?: string | null; strong?: boolean }) {
  return text ? <Text style={strong ? styles.strong : styles.line}>{text}</Text> : null;
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  title: { ...obType.titleLarge, color: obColors.ink },
  live: { flexDirection: 'row', gap: spacing.sm },
  liveWords: { ...obType.metaStrong, color: obColors.successInk, flexShrink: 1 },
  line: { ...obType.body, color: obColors.inkBody },
  strong: { ...obType.bodyStrong, color: obColors.ink },
});
