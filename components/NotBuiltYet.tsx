import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Routes } from '@/constants/routes';

/** Stands in for a screen that is still to be built, with a way out. */
export function NotBuiltYet() {
  const router = useRouter();
  const leave = () => (router.canGoBack() ? router.back() : router.replace(Routes.ROOT));
  return (
    <View style={styles.screen} testID="not-built-yet">
      <Text accessibilityRole="header" style={styles.title}>
        This screen isn’t ready yet
      </Text>
      <Text style={styles.text}>We’re still working on it.</Text>
      <Pressable accessibilityRole="button" onPress={leave} style={styles.button}>
        <Text style={styles.buttonText}>Go back</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 24,
    backgroundColor: '#FFFFFF',
  },
  title: { fontSize: 20, fontWeight: '700', textAlign: 'center', color: '#0F172A' },
  text: { fontSize: 16, textAlign: 'center', color: '#475569' },
  button: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: 24,
    borderRadius: 12,
    backgroundColor: '#003D9B',
  },
  buttonText: { fontSize: 16, fontWeight: '600', color: '#FFFFFF' },
});
