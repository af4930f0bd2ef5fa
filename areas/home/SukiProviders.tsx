import { useRouter } from 'expo-router';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { PressCard } from '@/components/PressCard';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { HOME_SEE_ALL, HOME_SUKI_LINK, sukiTierLabel } from '@/constants/home-copy';
import { buildRoute, Routes } from '@/constants/routes';
import type { SukiMembership } from '@/services/account/suki.service';

/** First letters of the first and the last word. */
function initialsOf(name: string): string {
  const words = name.split(/\s+/).filter(Boolean);
  const ends = words.length > 1 ? [words[0], words.at(-1)] : words;
  return ends.map((word) => Array.from(word ?? '')[0]?.toUpperCase()).join('') || '?';
}

type SukiProvidersProps = { memberships: readonly SukiMembership[]; gutter: number };

/** The Service Providers that the customer comes back to. */
export function SukiProviders({ memberships, gutter }: SukiProvidersProps) {
  const router = useRouter();
  return (
    <View>
      <View style={{ paddingHorizontal: gutter }}>
        <SectionTitle
          title="My Suki"
          link={{
            label: HOME_SEE_ALL,
            spoken: 'See all Suki Service Providers',
            onPress: () => router.push(Routes.CUSTOMER.SUKI_PROS),
          }}
        />
      </View>
      <ScrollView
        contentContainerStyle={[styles.row, { paddingHorizontal: gutter }]}
        horizontal
        showsHorizontalScrollIndicator={false}
      >
        {memberships.map(({ id, providerId, providerName, tier, discount }) => (
          <PressCard
            key={id}
            label={`Open ${providerName} profile`}
            onPress={() =>
              router.push(buildRoute(Routes.CUSTOMER.PROVIDER_PROFILE, { id: providerId }))
            }
            style={styles.card}
          >
            <View style={styles.face}>
              <Text maxFontSizeMultiplier={1.3} style={styles.initials}>
                {initialsOf(providerName)}
              </Text>
            </View>
            <Text numberOfLines={1} style={styles.name}>
              {providerName}
            </Text>
            <Text style={styles.tier}>{sukiTierLabel(tier)}</Text>
            {discount && discount > 0 ? (
              <Text style={styles.discount}>{`${discount}% off`}</Text>
            ) : null}
            <Text style={styles.link}>{HOME_SUKI_LINK}</Text>
          </PressCard>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing.md },
  card: { flexGrow: 0, gap: 2, width: 184 },
  face: {
    alignItems: 'center',
    backgroundColor: obColors.sage,
    borderRadius: obRadius.round,
    height: 44,
    justifyContent: 'center',
    marginBottom: spacing.sm,
    width: 44,
  },
  initials: { ...obType.label, color: obColors.sageInk },
  name: { ...obType.bodyStrong, color: obColors.ink },
  tier: { ...obType.small, color: obColors.inkMuted },
  discount: { ...obType.small, color: obColors.successInk },
  link: { ...obType.label, color: obColors.action, marginTop: 'auto', paddingTop: spacing.sm },
});
