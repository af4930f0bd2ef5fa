import { useRouter } from 'expo-router';
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '@/components/Button';
import { Screen } from '@/components/Screen';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';

/** An old address of the services, in links and notices of earlier versions. */
export function ProviderSkillsScreen() {
  const router = useRouter();
  const paddingHorizontal = usePhoneGutter();
  useEffect(() => router.replace(Routes.PROVIDER.SERVICES), [router]);
  return (
    <Screen
      fallback={Routes.PROVIDER.SERVICES}
      shellIdPrefix="provider-skills"
      title="Manage Your Services"
    >
      <View style={[styles.page, { paddingHorizontal }]}>
        <Text style={styles.words}>
          The Skills page has moved. You can choose which catalog services you offer and review
          their current pricing on the Services page.
        </Text>
        <Button
          appearance="original-blue"
          onPress={() => router.replace(Routes.PROVIDER.SERVICES)}
          title="Go to Services"
        />
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, paddingVertical: spacing.lg },
  words: { ...obType.body, color: obColors.inkBody },
});
