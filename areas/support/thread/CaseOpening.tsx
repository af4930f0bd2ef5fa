import { StyleSheet, Text, View } from 'react-native';

import { supportMessageTime } from '@/areas/support/support-thread';
import { CaseBubble } from '@/areas/support/thread/CaseBubble';
import {
  handoffSpeaker,
  handoffTranscript,
  plainDescription,
} from '@/areas/support/thread/handoff-transcript';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { SupportTicket } from '@/services/support/support-ticket.types';

/** What the case began with: the talk with the help assistant, or a description. */
export function CaseOpening({ ticket, now }: { ticket: SupportTicket; now: number }) {
  const time = supportMessageTime(ticket.created_at, now);
  const turns = handoffTranscript(ticket.description);
  if (turns) {
    return turns.map(({ from, text }, index) => (
      <CaseBubble
        key={index}
        hasTime={false}
        isMine={from === 'you'}
        speaker={handoffSpeaker(from)}
        testID={`support-handoff-turn-${index}`}
        text={text}
        time={time}
      />
    ));
  }
  const description = plainDescription(ticket.description);
  return (
    <View
      accessibilityLabel={`Case details, ${time}. ${description}`}
      accessible
      style={styles.card}
      testID="support-case-details"
    >
      <View style={styles.head}>
        <Text style={styles.title}>Case details</Text>
        <Text style={styles.time}>{time}</Text>
      </View>
      <Text style={styles.words}>{description}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...obBox.card, gap: spacing.xs },
  head: {
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
  },
  title: { ...obType.metaStrong, color: obColors.ink },
  time: { ...obType.small, color: obColors.inkMuted },
  words: { ...obType.body, color: obColors.inkBody },
});
