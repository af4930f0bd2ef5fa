import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { MediaButton } from '@/areas/media/MediaButton';
import { VoiceNoteRecorder } from '@/areas/media/VoiceNoteRecorder';
import type { RecordedVoiceNote } from '@/areas/media/picked-voice-note';
import { Send } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { deleteFile } from '@/platform/files';
import { formatClock } from '@/utils/duration-format';

type ChatRecorderProps = Pick<
  Parameters<typeof VoiceNoteRecorder>[0],
  'accent' | 'maxSeconds' | 'onRecorded'
>;

/** What is recorded here goes out at once, but half a sentence that a phone call has cut off waits for a word. */
export function ChatRecorder({ onRecorded, ...recorder }: ChatRecorderProps) {
  const [cutOff, setCutOff] = useState<RecordedVoiceNote | null>(null);
  const isSent = useRef(false);
  useEffect(() => {
    if (!cutOff) return undefined;
    return () => {
      if (!isSent.current) deleteFile(cutOff.uri).catch(() => {});
    };
  }, [cutOff]);

  if (!cutOff) {
    return <VoiceNoteRecorder {...recorder} onInterrupted={setCutOff} onRecorded={onRecorded} />;
  }
  return (
    <View style={styles.cutOff}>
      <Text accessibilityLiveRegion="polite" style={styles.words}>
        Recording stopped at {formatClock(cutOff.durationMs)}
      </Text>
      <MediaButton
        accent={recorder.accent}
        accessibilityLabel="Send voice message"
        icon={Send}
        onPress={() => {
          if (isSent.current) return;
          isSent.current = true;
          onRecorded(cutOff);
        }}
        title="Send"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  cutOff: { alignItems: 'center', flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  words: { ...obType.bodyStrong, color: obColors.ink, flexGrow: 1, flexShrink: 1 },
});
