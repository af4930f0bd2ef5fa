import { StyleSheet, Text, View } from 'react-native';

import { APPLICATION_FORM_MAX_WIDTH } from '@/areas/onboarding/application-steps';
import type { AreaForm } from '@/areas/provider-tools/service-area/useAreaForm';
import { BottomActionBar } from '@/components/BottomActionBar';
import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** Sends the request, or says what it still lacks. */
export function SendAreaBar({ form }: { form: AreaForm }) {
  const { lack, isSending } = form;
  return (
    <BottomActionBar>
      <View style={styles.column}>
        {lack && !isSending ? (
          <Text
            accessibilityLiveRegion="polite"
            style={[styles.lack, lack.isWrong && styles.wrong]}
          >
            {lack.text}
          </Text>
        ) : null}
        <Button
          appearance="original-blue"
          disabled={lack !== null}
          loading={isSending}
          onPress={form.send}
          size="lg"
          title="Send for review"
        />
      </View>
    </BottomActionBar>
  );
}

const styles = StyleSheet.create({
  column: {
    flex: 1,
    gap: spacing.sm,
    marginHorizontal: 'auto',
    maxWidth: APPLICATION_FORM_MAX_WIDTH,
  },
  lack: { ...obType.meta, color: obColors.inkBody, textAlign: 'center' },
  wrong: { color: obColors.danger },
});
