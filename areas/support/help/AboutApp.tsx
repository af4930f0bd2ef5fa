import { StyleSheet, Text, View } from 'react-native';

import { AppVersionCheck } from '@/areas/app-update/AppVersionCheck';
import { SendFeedbackLink } from '@/areas/feedback/SendFeedbackLink';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { platformConfig } from '@/services/config/platform-config';

/** The end of the help rows: a word to the makers of the app, and which version of it this is. */
export const AboutApp = () => (
  <>
    <SendFeedbackLink last variant="row" />
    <View style={styles.about}>
      <Text style={styles.version}>{`Dalvenora v${platformConfig.appVersion}`}</Text>
      <AppVersionCheck />
    </View>
  </>
);

const styles = StyleSheet.create({
  about: { gap: spacing.sm, paddingTop: spacing.md },
  version: { ...obType.meta, color: obColors.inkMuted },
});
