import { StyleSheet, useWindowDimensions } from 'react-native';

import { SupportHelp } from '@/areas/support/assistant/SupportHelp';
import { SafetyRows } from '@/areas/support/SafetyRows';
import { NamedBox } from '@/components/NamedBox';
import { NARROW_WIDTH, obColors } from '@/components/theme/original-blue';
import { borderWidth } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';

/** Where a customer turns who doesn't feel safe. */
export function SafetyAndSupportScreen() {
  const isNarrow = useWindowDimensions().width < NARROW_WIDTH;
  return (
    <SupportHelp
      audience="customer"
      backLabel="Go back from safety and support"
      fallback={Routes.CUSTOMER.HELP}
      initialTopic="safety"
      scrollLabel="Safety and support"
      title={isNarrow ? 'Safety & help' : 'Safety & support'}
      wideTestId="safety-support-wide"
    >
      <NamedBox
        accessibilityLabel="If you need help"
        role="group"
        style={styles.rows}
        testID="safety-help-rows"
      >
        <SafetyRows appearance="original-blue" separatorAfter={false} />
      </NamedBox>
    </SupportHelp>
  );
}

const styles = StyleSheet.create({
  rows: { borderBottomColor: obColors.line, borderBottomWidth: borderWidth.hairline },
});
