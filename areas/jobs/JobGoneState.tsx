import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { BottomActionBar } from '@/components/BottomActionBar';
import { ErrorState } from '@/components/ErrorState';

/** In place of a job that isn't this person's, or not any more; the buttons lead to the others. */
export const JobGoneState = ({ children }: { children: ReactNode }) => (
  <>
    <View style={styles.filling}>
      <ErrorState
        appearance="original-blue"
        message="It may have been cancelled, or it is no longer assigned to you."
        notice="closed"
        title="This job is no longer available"
      />
    </View>
    <BottomActionBar direction="column">{children}</BottomActionBar>
  </>
);

const styles = StyleSheet.create({ filling: { flex: 1 } });
