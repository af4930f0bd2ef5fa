import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { VoiceFeedbackBar } from '@/areas/feedback/bar/VoiceFeedbackBar';
import { FeedbackTouchCapture } from '@/areas/feedback/recording/FeedbackTouchCapture';
import { isVoiceBarPhase, useVoiceFeedback } from '@/areas/feedback/useVoiceFeedback';

/** Around all screens. While a tester records, it watches the touches on them and shows the recording bar over them. */
export function VoiceFeedbackFrame({ children }: { children: ReactNode }) {
  const { phase, tapsEnabled, reportTouch, contentViewRef } = useVoiceFeedback();
  const isBarShown = isVoiceBarPhase(phase);
  return (
    <View style={styles.fill}>
      {/* What screenshots show. The bar stands beside it and so is never on one. */}
      <View collapsable={false} ref={contentViewRef} style={styles.fill}>
        <FeedbackTouchCapture enabled={isBarShown && tapsEnabled} onTouchEvent={reportTouch}>
          {children}
        </FeedbackTouchCapture>
      </View>
      {isBarShown ? <VoiceFeedbackBar /> : null}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
