import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type { ProviderService } from '@/services/provider/provider-self.types';
import { serviceDisplayName, serviceSubtitle } from '@/utils/provider-service-labels';

export function PublicServices({ services }: { services: readonly ProviderService[] }) {
  const router = useRouter();
  return (
    <View style={styles.section} testID="public-profile-services">
      <SectionTitle
        link={{
          label: 'Edit services',
          spoken: 'Edit services',
          onPress: () => router.push(Routes.PROVIDER.SERVICES),
        }}
        title={`Services (${services.length})`}
      />
      {services.length === 0 ? <Text style={styles.none}>No services yet.</Text> : null}
      {services.map((service) => {
        const subtitle = serviceSubtitle(service);
        return (
          <View key={service.id} accessible>
            <Text style={styles.name}>{serviceDisplayName(service)}</Text>
            {subtitle ? <Text style={styles.none}>{subtitle}</Text> : null}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  name: { ...obType.body, color: obColors.ink },
  none: { ...obType.meta, color: obColors.inkMuted },
});
