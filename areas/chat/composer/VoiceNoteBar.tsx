import { StyleSheet, View } from 'react-native';

import { ChatRecorder } from '@/areas/chat/composer/ChatRecorder';
import type { RecordedVoiceNote } from '@/areas/media/picked-voice-note';
import { IconButton } from '@/components/IconButton';
import { X } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type VoiceNoteBarProps = {
  accent: string;
  maxSeconds: number;
  onRecorded: (note: RecordedVoiceNote) => void;
  /** Also ends a recording, of which nothing is sent. */
  onClose: () => void;
};

/** The recorder above the field. */
export const VoiceNoteBar = ({ onClose, ...recorder }: VoiceNoteBarProps) => (
  <View style={styles.bar}>
    <View style={styles.recorder}>
      <ChatRecorder {...recorder} />
    </View>
    <IconButton
      color={obColors.inkBody}
      icon={X}
      label="Close voice note recorder"
      onPress={onClose}
    />
  </View>
);

const styles = StyleSheet.create({
  bar: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.sm },
  recorder: { flex: 1 },
});
