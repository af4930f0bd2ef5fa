import { StyleSheet, View } from 'react-native';

import { ChoiceSheet } from '@/components/ChoiceSheet';
import { CircleHelp, MessageSquare } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { spacing } from '@/components/theme/tokens';

type CustomerNotHomeSheetProps = {
  visible: boolean;
  /** Team members can't write to the customer. */
  onMessage?: () => void;
  onGetHelp: () => void;
  onClose: () => void;
};

/** What can be done when nobody opens. The screen that opens it closes it too. */
export const CustomerNotHomeSheet = ({
  visible,
  onMessage,
  onGetHelp,
  onClose,
}: CustomerNotHomeSheetProps) => (
  <ChoiceSheet onClose={onClose} title="Customer not home?" visible={visible}>
    <View style={styles.rows}>
      {onMessage ? (
        <ListRow
          appearance="original-blue"
          icon={MessageSquare}
          onPress={onMessage}
          title="Message the customer"
        />
      ) : null}
      <ListRow
        appearance="original-blue"
        icon={CircleHelp}
        onPress={onGetHelp}
        separator={false}
        title="Get help with this job"
      />
    </View>
  </ChoiceSheet>
);

const styles = StyleSheet.create({ rows: { paddingHorizontal: spacing.base } });
