import { ScrollView, StyleSheet, View } from 'react-native';

import { ChatRecorder } from '@/areas/chat/composer/ChatRecorder';
import { ComposerButton } from '@/components/ComposerButton';
import { ChatSheet } from '@/areas/chat/options/ChatSheet';
import type { RecordedVoiceNote } from '@/areas/media/VoiceNoteRecorder';
import { X } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type VoiceNotePlaceProps = {
  accent: string;
  maxSeconds: number;
  onRecorded: (note: RecordedVoiceNote) => void;
  /** Also ends a recording, of which nothing is sent. */
  onClose: () => void;
};

/** The recorder above the field. */
export function VoiceNoteBar({ onClose, ...recorder }: VoiceNotePlaceProps) {
  return (
    <View style={styles.bar}>
      <View style={styles.recorder}>
        <ChatRecorder {...recorder} />
      </View>
      <CloseButton onClose={onClose} />
    </View>
  );
}

/** The recorder in a sheet over the conversation. */
export function VoiceNoteSheet({ onClose, maxSeconds, onRecorded }: VoiceNotePlaceProps) {
  return (
    <ChatSheet explicitClose label="Voice note" onClose={onClose} visible>
      <View style={styles.atRight}>
        <CloseButton onClose={onClose} />
      </View>
      <ScrollView contentContainerStyle={styles.inSheet}>
        <ChatRecorder
          maxSeconds={maxSeconds}
          onRecorded={onRecorded}
          showLimit={false}
          tone="originalBlue"
        />
      </ScrollView>
    </ChatSheet>
  );
}

const CloseButton = ({ onClose }: { onClose: () => void }) => (
  <ComposerButton
    color={obColors.inkBody}
    icon={X}
    label="Close voice note recorder"
    onPress={onClose}
  />
);

const styles = StyleSheet.create({
  bar: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.sm },
  recorder: { flex: 1 },
  atRight: { alignItems: 'flex-end' },
  inSheet: { paddingBottom: spacing.base },
});
