import { StyleSheet, Text, View } from 'react-native';

import { distanceAwayWords } from '@/areas/catalogue/distance-words';
import { displayNameOf, factsLine } from '@/areas/catalogue/provider-profile/profile-words';
import { TRUST_CHECKS_NOTE, trustBadgeWord, trustCheckLines } from '@/areas/catalogue/trust-words';
import { usualReplyText } from '@/areas/catalogue/usual-reply';
import { Avatar } from '@/components/Avatar';
import { Clock, type IconComponent, MapPin, Shield } from '@/components/icons';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useWordRoom } from '@/hooks/useWordRoom';
import {
  customerProfileRatingLine,
  customerRatingLabel,
  type CustomerRatingState,
} from '@/services/catalogue/customer-rating';
import type { ProviderPublicProfile } from '@/services/catalogue/provider-profile.service';

const PORTRAIT_SIZE = 76;

type IdentityProps = {
  profile: ProviderPublicProfile;
  rating: CustomerRatingState;
  showsSuki: boolean;
  /** Null without a request to measure from. */
  distanceKm: number | null;
};

/** Who the Service Provider is, and what speaks for them. */
export function ProviderIdentity({ profile, rating, showsSuki, distanceKm }: IdentityProps) {
  const name = displayNameOf(profile);
  const nameRoom = useWordRoom(name, obType.titleLarge.fontSize);
  const person = profile.name?.trim();
  const badge = trustBadgeWord(profile.trust);
  const reply = usualReplyText(profile.usualReply);
  const distance = distanceAwayWords(distanceKm);
  const facts = factsLine(profile, showsSuki);
  return (
    <View style={styles.identity}>
      <View style={styles.who}>
        <Avatar name={name} size={PORTRAIT_SIZE} uri={profile.avatarUrl} />
        <View style={[styles.names, { flexBasis: nameRoom }]}>
          <Text accessibilityRole="header" style={styles.name}>
            {name || 'Service Provider'}
          </Text>
          {person && person !== name ? <Text style={styles.person}>{person}</Text> : null}
          <Text accessibilityLabel={customerRatingLabel(rating)} style={styles.rating}>
            {customerProfileRatingLine(rating)}
          </Text>
        </View>
      </View>
      {badge ? <ObStatusTag label={badge} tone="success" /> : null}
      {reply ? <IconLine icon={Clock} text={reply} /> : null}
      {profile.trust ? (
        <View style={styles.checks}>
          {trustCheckLines(profile.trust).map((line) => (
            <IconLine key={line} icon={Shield} text={line} />
          ))}
          <Text style={styles.note}>{TRUST_CHECKS_NOTE}</Text>
        </View>
      ) : null}
      {facts ? <Text style={styles.text}>{facts}</Text> : null}
      {distance ? <IconLine icon={MapPin} text={distance} /> : null}
    </View>
  );
}

function IconLine({ icon: Icon, text }: { icon: IconComponent; text: string }) {
  return (
    <View style={styles.iconLine}>
      <View aria-hidden style={styles.icon}>
        <Icon color={obColors.action} size={18} />
      </View>
      <Text style={[styles.text, styles.filling]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  identity: { gap: spacing.md },
  // A name with a long word stands below the portrait where it has no room beside it.
  who: { alignItems: 'center', flexDirection: 'row', flexWrap: 'wrap', gap: spacing.base },
  names: { flexGrow: 1, flexShrink: 1, gap: 2 },
  name: { ...obType.titleLarge, color: obColors.ink },
  person: { ...obType.meta, color: obColors.inkBody },
  rating: { ...obType.bodyStrong, color: obColors.star },
  text: { ...obType.meta, color: obColors.inkBody },
  checks: { gap: spacing.md },
  iconLine: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.sm },
  icon: { marginTop: 1 },
  filling: { flex: 1 },
  note: { ...obType.small, color: obColors.inkMuted },
});
