import { StyleSheet, Text, View } from 'react-native';

import { AboutForm } from '@/areas/provider-tools/public-profile/AboutForm';
import { serviceAreaWords, yearsWords } from '@/areas/provider-tools/public-profile/about-words';
import { useAboutForm } from '@/areas/provider-tools/public-profile/useAboutForm';
import { MapPin } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { ListRow } from '@/components/ListRow';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type { ProviderSelf } from '@/services/provider/provider-self.types';

/** The Service Provider in their own words, and the figures beside them. */
export function About({ profile }: { profile: ProviderSelf }) {
  const form = useAboutForm(profile);
  return (
    <View style={styles.section} testID="public-profile-about">
      <SectionTitle
        link={form.fields ? undefined : { label: 'Edit', spoken: 'Edit about', onPress: form.open }}
        title="About"
      />
      {form.fields ? <AboutForm fields={form.fields} form={form} /> : <Facts profile={profile} />}
    </View>
  );
}

function Facts({ profile }: { profile: ProviderSelf }) {
  const bio = profile.bio?.trim();
  const area = serviceAreaWords(profile);
  return (
    <View>
      <Text style={[styles.bio, !bio && styles.none]}>{bio || 'No bio yet.'}</Text>
      <ListRow
        appearance="original-blue"
        title="Experience"
        value={yearsWords(profile.yearsExperience)}
      />
      <ListRow
        appearance="original-blue"
        title="Jobs done"
        value={String(profile.totalJobs ?? 0)}
      />
      <LinkRow
        accessibilityLabel={area ? `Service area, ${area}` : 'Service area'}
        icon={MapPin}
        separator={false}
        title="Service area"
        value={area}
        to={Routes.PROVIDER.SERVICE_AREA}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  bio: { ...obType.body, color: obColors.ink, marginBottom: spacing.sm },
  none: { color: obColors.inkMuted },
});
