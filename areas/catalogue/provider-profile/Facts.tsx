import { StyleSheet, Text, View } from 'react-native';

import { dayName, slotText } from '@/areas/catalogue/provider-profile/profile-words';
import { Line, Section } from '@/areas/catalogue/provider-profile/Section';
import type { ProviderProfileData } from '@/areas/catalogue/provider-profile/useProviderProfile';
import { FileText, Heart } from '@/components/icons';
import { RetryLine } from '@/components/RetryLine';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { sukiTierLabel } from '@/constants/home-copy';
import { useDrawnMinute } from '@/hooks/useNow';
import type { SukiMembership } from '@/services/account/suki.service';
import type { ProviderPublicProfile } from '@/services/catalogue/provider-profile.service';
import { counted } from '@/utils/duration-format';
import { formatDate, isDayOver, manilaDayKey } from '@/utils/manila-date';

export function SukiStanding({ suki }: { suki: ProviderProfileData['suki'] }) {
  return (
    <>
      {suki.hasFailed ? (
        <RetryLine
          isBusy={suki.isFetching}
          label={suki.isFetching ? 'Retrying…' : 'Retry'}
          onRetry={suki.reload}
          spoken="Retry loading Suki"
          text="Couldn't check your Suki status"
          way="button"
        />
      ) : null}
      {suki.membership ? <Membership membership={suki.membership} /> : null}
    </>
  );
}

function Membership({ membership }: { membership: SukiMembership }) {
  const { tier, totalBookings, pointsBalance } = membership;
  return (
    <Section
      accessibilityLabel="Your Suki relationship with this Service Provider"
      title="Your Suki relationship"
    >
      <View style={styles.suki}>
        <View aria-hidden>
          <Heart color={obColors.oatInk} size={22} />
        </View>
        <View style={styles.filling}>
          <Text style={styles.tier}>{sukiTierLabel(tier)}</Text>
          <Text style={styles.sukiLine}>
            {`${counted(totalBookings, 'completed booking')} · ${pointsBalance} points`}
          </Text>
        </View>
      </View>
    </Section>
  );
}

export function Hours({ schedule }: Pick<ProviderPublicProfile, 'schedule'>) {
  const open = schedule.filter(({ isAvailable }) => isAvailable);
  return (
    <Section title="Hours">
      {open.length === 0 ? <Line>No hours listed</Line> : null}
      {open.map((slot, index) => (
        <View key={slot.id ?? index} style={styles.slot}>
          <Text style={styles.day}>{dayName(slot.dayOfWeek)}</Text>
          <Text style={styles.hours}>{slotText(slot)}</Text>
        </View>
      ))}
    </Section>
  );
}

export function Certifications({ certifications }: Pick<ProviderPublicProfile, 'certifications'>) {
  const today = manilaDayKey(useDrawnMinute());
  if (certifications.length === 0) return null;
  return (
    <Section title="Certifications">
      {certifications.map(({ id, name, issuingBody, expiryDate }) => (
        <View key={id} style={styles.certificate}>
          <View aria-hidden>
            <FileText color={obColors.action} size={22} />
          </View>
          <View style={styles.filling}>
            <Text style={styles.strong}>{name}</Text>
            {issuingBody ? <Text style={styles.detail}>{issuingBody}</Text> : null}
            {expiryDate ? (
              <Text style={styles.detail}>
                {`${isDayOver(expiryDate, today) ? 'Expired' : 'Valid until'} ${formatDate(expiryDate)}`}
              </Text>
            ) : null}
          </View>
        </View>
      ))}
    </Section>
  );
}

const styles = StyleSheet.create({
  filling: { flex: 1 },
  suki: {
    alignItems: 'center',
    backgroundColor: obColors.oat,
    borderRadius: obRadius.card,
    flexDirection: 'row',
    gap: spacing.md,
    padding: spacing.base,
  },
  tier: { ...obType.label, color: obColors.oatInk },
  sukiLine: { ...obType.meta, color: obColors.oatInk },
  slot: { flexDirection: 'row', gap: spacing.md, justifyContent: 'space-between' },
  day: { ...obType.bodyStrong, color: obColors.ink },
  hours: { ...obType.body, color: obColors.inkBody, flexShrink: 1, textAlign: 'right' },
  certificate: { flexDirection: 'row', gap: spacing.md },
  strong: { ...obType.bodyStrong, color: obColors.ink },
  detail: { ...obType.meta, color: obColors.inkBody },
});
