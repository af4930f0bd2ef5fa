import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { recordingDeliveryLabel, recordingTitle } from '@/areas/feedback/sheets/recording-words';
import { borderWidth, colors, spacing, typography } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import type { VoiceRecordingSummary } from '@/services/feedback/voice-feedback.types';

type RecordingRowsProps = {
  recordings: readonly VoiceRecordingSummary[];
  onDelete: (recordingId: string) => void;
};

/** One page of the service's, with where, how long and how complete each recording is. */
export const RecordingRows = ({ recordings, onDelete }: RecordingRowsProps) => (
  <ScrollView nestedScrollEnabled style={styles.list} testID="my-recordings-list">
    {recordings.map((recording) => (
      <View key={recording.id} style={styles.row} testID={`my-recording-row-${recording.id}`}>
        <View style={styles.words}>
          <Text style={styles.title}>{recordingTitle(recording)}</Text>
          <Text style={styles.status} testID={`my-recording-status-${recording.id}`}>
            {recordingDeliveryLabel(recording)}
          </Text>
        </View>
        {recording.status === 'deleted' ? null : (
          <Pressable
            accessibilityLabel={`Delete recording ${recording.id}`}
            accessibilityRole="button"
            onPress={() => onDelete(recording.id)}
            style={({ pressed }) => [styles.delete, pressed && styles.pressed]}
            testID={`my-recording-delete-${recording.id}`}
          >
            <Text style={styles.deleteText}>Delete</Text>
          </Pressable>
        )}
      </View>
    ))}
  </ScrollView>
);

const styles = StyleSheet.create({
  list: { flexGrow: 0, maxHeight: 280 },
  row: {
    alignItems: 'center',
    borderBottomColor: colors.divider,
    borderBottomWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: 56,
    paddingVertical: spacing.xs,
  },
  words: { flex: 1 },
  title: { ...typography.subhead, color: colors.text, fontWeight: '600' },
  status: { ...typography.caption, color: colors.textSecondary },
  delete: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: MIN_TOUCH_TARGET,
    minWidth: MIN_TOUCH_TARGET,
  },
  pressed: { opacity: 0.7 },
  deleteText: { ...typography.subhead, color: colors.error, fontWeight: '600' },
});
