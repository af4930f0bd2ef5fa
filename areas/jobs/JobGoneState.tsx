import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { BottomActionBar } from '@/components/BottomActionBar';
import { ErrorState } from '@/components/ErrorState';

type JobGoneStateProps = { title?: string; message?: string; children: ReactNode };

/** In place of a job that isn't this person's, or not any more; the buttons lead to the others. */
export const JobGoneState = ({
  title = 'This job is no longer available',
  message = 'It may have been cancelled, or it is no longer assigned to you.',
  children,
}: JobGoneStateProps) => (
  <>
    <View style={styles.filling}>
      <ErrorState appearance="original-blue" message={message} notice="closed" title={title} />
    </View>
    <BottomActionBar direction="column">{children}</BottomActionBar>
  </>
);

const styles = StyleSheet.create({ filling: { flex: 1 } });
