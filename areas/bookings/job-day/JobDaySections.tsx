import { useRouter } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { JobDayPresses } from '@/areas/bookings/job-day/useJobDayPress';
import type { useProposalAnswer } from '@/areas/job-state/useProposalAnswer';
import { type StopForm, STOPPED_ELSEWHERE } from '@/areas/job-state/useStopForm';
import { supportChatRoute } from '@/areas/support/support-route-params';
import { Button, type ButtonProps } from '@/components/Button';
import { AlertTriangle, Clock, type IconComponent, MapPin, RefreshCw } from '@/components/icons';
import { Input } from '@/components/Input';
import { LiveBox } from '@/components/LiveBox';
import { Notice } from '@/components/Notice';
import { OpenedFormLabel } from '@/components/OpenedFormLabel';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { Booking } from '@/services/bookings/booking.types';
import type { RescheduleRequest } from '@/services/bookings/job-day.service';
import { formatBookingRef, formatDateTime } from '@/utils/manila-date';

const USUAL_ARRIVAL_NOTE = 'Map pin was slightly off; Service Provider is here.';

type SectionProps = { presses: JobDayPresses };

type ProposalProps = SectionProps & {
  proposal: RescheduleRequest;
  answer: ReturnType<typeof useProposalAnswer>;
};

export function ProposalSection({
  presses: { press, running },
  proposal: { id: proposalId, proposedScheduledAt, reason },
  answer,
}: ProposalProps) {
  const say = (kind: 'accepted' | 'declined') => () => answer(() => press({ kind, proposalId }));
  return (
    <Section icon={Clock} testID="pending-reschedule-banner" title="New time proposed">
      <LiveBox>
        <Words>
          {`Your Service Provider asked to move this booking to ${formatDateTime(proposedScheduledAt)}.`}
        </Words>
      </LiveBox>
      {reason ? <Words>{reason}</Words> : null}
      <View style={styles.buttons}>
        <SmallButton
          disabled={running !== null}
          onPress={say('accepted')}
          testID="reschedule-accept-btn"
          title="Accept"
        />
        <SmallButton
          disabled={running !== null}
          onPress={say('declined')}
          testID="reschedule-decline-btn"
          title="Decline"
          variant="outline"
        />
      </View>
    </Section>
  );
}

export function ArrivalSection({ presses: { press, running, unsentReason } }: SectionProps) {
  const [isOpen, setIsOpen] = useState(false);
  const [note, setNote] = useState(() => unsentReason('arrival') || USUAL_ARRIVAL_NOTE);
  const close = () => setIsOpen(false);
  return (
    <Section icon={MapPin} testID="arrival-override-box" title="Map pin blocking check-in?">
      {isOpen ? (
        <>
          <OpenedFormLabel text="Note" />
          <Input
            accessibilityLabel="Arrival confirmation note"
            appearance="original-blue"
            maxLength={500}
            onChangeText={setNote}
            placeholder="Short note (for example: map pin was off)"
            value={note}
          />
          <View style={styles.buttons}>
            <SmallButton
              disabled={running !== null || note.trim().length < 3}
              onPress={() => press({ kind: 'arrival', reason: note, close })}
              testID="submit-arrival-override-btn"
              title={running === 'arrival' ? 'Saving...' : 'Confirm arrival'}
            />
            <SmallButton onPress={close} title="Cancel" variant="ghost" />
          </View>
        </>
      ) : (
        <SmallButton
          onPress={() => setIsOpen(true)}
          testID="confirm-provider-arrived-btn"
          title="Confirm Service Provider arrived"
          variant="outline"
        />
      )}
    </Section>
  );
}

export const NoShowSection = ({ presses: { press, running } }: SectionProps) => (
  <Section icon={AlertTriangle} isDanger testID="provider-no-show-box" title="Past start window">
    <Words>
      If your Service Provider has not arrived, you can report a no-show now for a full refund.
    </Words>
    <SmallButton
      disabled={running !== null}
      onPress={() => press({ kind: 'noShow' })}
      testID="provider-did-not-come-btn"
      title={running === 'noShow' ? 'Submitting...' : 'Service Provider did not come'}
      variant="destructive"
    />
  </Section>
);

export function StopSection({
  presses: { press, running },
  form: { canStop, isOpen, reason, setReason, open, close, finish },
  booking,
}: SectionProps & { form: StopForm; booking: Booking }) {
  return (
    <Section
      icon={AlertTriangle}
      isDanger
      testID="stop-job-box"
      title={canStop ? 'Need to stop this job?' : STOPPED_ELSEWHERE.title}
    >
      {canStop ? (
        <Words>
          Stopping moves the booking to support review so your payment is handled fairly.
        </Words>
      ) : (
        <Notice text={STOPPED_ELSEWHERE.notice} />
      )}
      {isOpen ? (
        <>
          <OpenedFormLabel text="Reason" />
          <Input
            accessibilityLabel="Reason for stopping this job"
            appearance="original-blue"
            maxLength={1000}
            multiline
            numberOfLines={3}
            onChangeText={setReason}
            placeholder="Tell support why you need to stop (at least 5 characters)"
            value={reason}
          />
          <View style={styles.buttons}>
            {canStop ? (
              <SmallButton
                disabled={running !== null || reason.trim().length < 5}
                onPress={() => press({ kind: 'stop', reason, close: finish })}
                testID="submit-stop-job-btn"
                title={running === 'stop' ? 'Stopping...' : 'Confirm stop'}
                variant="destructive"
              />
            ) : (
              <GetHelp booking={booking} reason={reason} />
            )}
            <SmallButton onPress={close} title={canStop ? 'Keep going' : 'Close'} variant="ghost" />
          </View>
        </>
      ) : (
        <SmallButton
          onPress={open}
          style={styles.dangerOutline}
          testID="stop-this-job-btn"
          title="Stop this job"
          variant="destructiveText"
        />
      )}
    </Section>
  );
}

/** With what was written, so that nobody has to write it again. */
function GetHelp({ booking: { id, createdAt }, reason }: { booking: Booking; reason: string }) {
  const router = useRouter();
  const toHelp = supportChatRoute({
    bookingId: id,
    type: 'booking_issue',
    subject: `Help with booking ${formatBookingRef(id, createdAt)}`,
    description: reason.trim(),
  });
  return <SmallButton onPress={() => router.push(toHelp)} title="Get help" />;
}

export const FindAnotherSection = ({ presses: { press, running } }: SectionProps) => (
  <Section
    icon={RefreshCw}
    testID="find-another-provider-box"
    title="Need another Service Provider?"
  >
    <Words>Send this request back out to other available Service Providers with one tap.</Words>
    <SmallButton
      disabled={running !== null}
      onPress={() => press({ kind: 'reopen' })}
      testID="find-another-provider-btn"
      title={running === 'reopen' ? 'Opening request...' : 'Find another Service Provider'}
    />
  </Section>
);

type FrameProps = {
  icon: IconComponent;
  title: string;
  isDanger?: boolean;
  testID: string;
  children: ReactNode;
};

const Section = ({ icon: Icon, title, isDanger = false, testID, children }: FrameProps) => (
  <View style={styles.section} testID={testID}>
    <View style={styles.head}>
      <Icon color={isDanger ? obColors.danger : obColors.action} size={20} />
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
    </View>
    {children}
  </View>
);

const Words = ({ children }: { children: string }) => <Text style={styles.words}>{children}</Text>;

const SmallButton = (props: ButtonProps) => (
  <Button appearance="original-blue" fullWidth={false} size="sm" {...props} />
);

const styles = StyleSheet.create({
  section: { ...obBox.card, ...obBox.edged, gap: spacing.md },
  head: { flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
  words: { ...obType.meta, color: obColors.inkBody },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  dangerOutline: { borderColor: obColors.danger, borderWidth: borderWidth.thin },
});
