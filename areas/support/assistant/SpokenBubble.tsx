import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { bubbleStyles } from '@/components/theme/bubbles';
import { obColors, obType } from '@/components/theme/original-blue';

/** What one side of the conversation says, under its name. */
export const SpokenBubble = ({
  speaker,
  isMine = false,
  children,
}: {
  speaker: string;
  isMine?: boolean;
  children: ReactNode;
}) => (
  <View style={[styles.share, isMine && styles.atEnd]}>
    <Text style={styles.speaker}>{speaker}</Text>
    <View style={[bubbleStyles.bubble, isMine ? styles.mine : bubbleStyles.theirs]}>
      {children}
    </View>
  </View>
);

const styles = StyleSheet.create({
  share: { alignItems: 'flex-start', alignSelf: 'flex-start', maxWidth: '90%' },
  atEnd: { alignItems: 'flex-end', alignSelf: 'flex-end' },
  speaker: { ...obType.small, color: obColors.inkMuted, marginBottom: 2 },
  mine: { ...StyleSheet.flatten(bubbleStyles.mine), backgroundColor: obColors.action },
});
