import { StyleSheet, Text, View } from 'react-native';

import { ticketContext, ticketFacts, ticketTone } from '@/areas/support/inbox/ticket-words';
import { SUPPORT_NAME } from '@/areas/support/support-name';
import { supportListTime } from '@/areas/support/support-thread';
import { ChevronRight } from '@/components/icons';
import { PressCard } from '@/components/PressCard';
import { StatusPill } from '@/components/StatusPill';
import { obColors, obFont, obRadius, obType } from '@/components/theme/original-blue';
import { colors, spacing } from '@/components/theme/tokens';
import { getSupportStatusLabel } from '@/services/support/support-ticket.service';
import type { SupportTicket } from '@/services/support/support-ticket.types';

type TicketCardProps = {
  ticket: SupportTicket;
  role: string | null | undefined;
  hasReplyToRead: boolean;
  now: number;
  onPress: () => void;
};

/** One support case in the list of all of them. */
export function TicketCard({ ticket, role, hasReplyToRead, now, onPress }: TicketCardProps) {
  const { id, ticket_number, status, subject, updated_at } = ticket;
  const statusLabel = getSupportStatusLabel(status, role);
  const context = ticketContext(ticket);
  const news = hasReplyToRead ? `, new reply from ${SUPPORT_NAME}` : '';
  return (
    <PressCard
      hint={`${subject}, ${statusLabel}`}
      label={`Open support request ${ticket_number}${news}`}
      onPress={onPress}
      style={styles.card}
    >
      <View style={styles.top}>
        <StatusPill label={statusLabel} size="sm" tone={ticketTone(status, role)} />
        <Text style={styles.small}>{supportListTime(updated_at, now)}</Text>
      </View>
      <View style={styles.line}>
        {hasReplyToRead ? <View style={styles.dot} testID={`support-unread-${id}`} /> : null}
        <Text numberOfLines={1} style={[styles.subject, hasReplyToRead && styles.unread]}>
          {subject}
        </Text>
      </View>
      {context ? (
        <Text numberOfLines={1} style={styles.context}>
          {context}
        </Text>
      ) : null}
      <View style={styles.line}>
        <Text style={[styles.small, styles.filling]}>{ticketFacts(ticket)}</Text>
        <ChevronRight color={obColors.inputEdge} size={20} />
      </View>
    </PressCard>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.xs },
  // In large letters the time stands below the status.
  top: {
    alignItems: 'center',
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
  },
  line: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  dot: { backgroundColor: colors.primary, borderRadius: obRadius.round, height: 8, width: 8 },
  subject: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
  unread: { fontFamily: obFont.bold },
  context: { ...obType.meta, color: obColors.inkBody },
  small: { ...obType.small, color: obColors.inkMuted },
  filling: { flex: 1 },
});
