import { StyleSheet, Text, View } from 'react-native';

import {
  canSendForReview,
  contactLine,
  isRated,
  memberName,
  memberRating,
  memberStatus,
} from '@/areas/provider-tools/team/team-rules';
import { Button } from '@/components/Button';
import { IconButton } from '@/components/IconButton';
import { Trash2 } from '@/components/icons';
import { RatingStar } from '@/components/RatingStar';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing, statusColors } from '@/components/theme/tokens';
import type { StaffMember } from '@/services/staff/staff.types';

type MemberRowProps = {
  member: StaffMember;
  now: number;
  isRemoving: boolean;
  isSending: boolean;
  onRemove: () => void;
  onSendForReview: () => void;
};

export function MemberRow({
  member,
  now,
  isRemoving,
  isSending,
  onRemove,
  onSendForReview,
}: MemberRowProps) {
  const name = memberName(member);
  const contact = contactLine(member);
  return (
    <View style={styles.row} testID={`team-member-${member.id}`}>
      <View style={styles.words}>
        <Text style={styles.name}>{name}</Text>
        {member.userName && member.roleTitle ? (
          <Text style={styles.line}>{member.roleTitle}</Text>
        ) : null}
        <Status member={member} now={now} />
        {member.status === 'approved' || member.status === 'suspended' ? (
          <View style={styles.rating}>
            {isRated(member) ? <RatingStar size={14} /> : null}
            <Text style={styles.line}>{memberRating(member)}</Text>
          </View>
        ) : null}
        {contact ? <Text style={styles.line}>{contact}</Text> : null}
        {member.status === 'rejected' ? (
          <Text style={styles.line}>To try again, send them a new invite.</Text>
        ) : null}
        {canSendForReview(member) ? (
          <Button
            accessibilityLabel={`Send ${name} for review`}
            appearance="original-blue"
            disabled={isSending}
            fullWidth={false}
            onPress={onSendForReview}
            size="sm"
            style={styles.review}
            title="Send for review"
            variant="ghost"
          />
        ) : null}
      </View>
      <IconButton
        color={obColors.inkBody}
        disabled={isRemoving}
        icon={Trash2}
        label={`Remove ${name}`}
        onPress={onRemove}
        size={20}
        style={styles.remove}
      />
    </View>
  );
}

function Status({ member, now }: Pick<MemberRowProps, 'member' | 'now'>) {
  const { word, detail, tone } = memberStatus(member, now);
  return (
    <View style={styles.status}>
      <View style={[styles.dot, { backgroundColor: statusColors[tone].dot }]} />
      <Text style={styles.statusWords}>{[word, detail].filter(Boolean).join(' · ')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.hairline,
    flexDirection: 'row',
    gap: spacing.sm,
    paddingVertical: spacing.md,
  },
  words: { flex: 1, gap: 2 },
  name: { ...obType.bodyStrong, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody, flexShrink: 1 },
  // The dot stands on the first line of its words, however large they are.
  status: { alignItems: 'baseline', flexDirection: 'row', gap: spacing.sm },
  dot: { borderRadius: obRadius.round, height: 8, width: 8 },
  statusWords: { ...obType.meta, color: obColors.ink, flexShrink: 1 },
  rating: { alignItems: 'center', flexDirection: 'row', gap: spacing.xs },
  // Its words stand in line with the others, not its target.
  review: { marginLeft: -spacing.md },
  remove: { marginRight: -spacing.md, marginTop: -spacing.sm },
});
