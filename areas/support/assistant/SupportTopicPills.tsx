import { StyleSheet } from 'react-native';

import { Chip } from '@/components/Chip';
import { NamedBox } from '@/components/NamedBox';
import { spacing } from '@/components/theme/tokens';
import type { SupportTopic } from '@/services/support/support-chat.types';

type SupportTopicPillsProps = {
  topics: readonly SupportTopic[];
  /** The id of the chosen one. */
  chosen?: string;
  disabled: boolean;
  onChoose: (topic: SupportTopic) => void;
};

/** What people ask most, one press away. */
export const SupportTopicPills = ({
  topics,
  chosen,
  disabled,
  onChoose,
}: SupportTopicPillsProps) => (
  <NamedBox
    accessibilityLabel="Support topics"
    role="group"
    style={styles.row}
    testID="support-topic-pills"
  >
    {topics.map((topic) => (
      <Chip
        key={topic.id}
        appearance="original-blue"
        disabled={disabled}
        isChosen={topic.id === chosen}
        label={topic.label}
        onPress={() => onChoose(topic)}
        role="button"
        style={disabled && styles.faint}
        testID={`support-topic-${topic.id}`}
      />
    ))}
  </NamedBox>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  faint: { opacity: 0.5 },
});
