import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { FormActions } from '@/areas/plans/projects/FormActions';
import { NamedBox } from '@/components/NamedBox';
import { Revealed } from '@/components/RevealingScrollView';
import { spacing } from '@/components/theme/tokens';

/** What the forms of milestones and of choices are given. */
export type EntryFormProps<Entry, Details> = {
  /** The one that is changed; a new one unless given. */
  edited?: { name: string; onCancel: () => void };
  entry: Entry;
  onChange: (entry: Entry) => void;
  onSend: (details: Details) => void;
  isBusy: boolean;
};

type FrameProps<Details> = Pick<EntryFormProps<never, Details>, 'edited' | 'onSend' | 'isBusy'> & {
  noun: 'milestone' | 'choice';
  spoken?: string;
  /** Of the button that adds a new one. */
  addTitle: string;
  /** Null as long as it can't be sent. */
  details: Details | null;
  children: ReactNode;
};

/** The fields of one entry of a project, in place among the others, with the buttons below them. */
export function EntryForm<Details>({
  noun,
  spoken,
  addTitle,
  details,
  edited,
  onSend,
  isBusy,
  children,
}: FrameProps<Details>) {
  const words = edited
    ? { title: `Save ${noun}`, spoken: `Save ${noun} details` }
    : { title: addTitle, spoken: `Add project ${noun}` };
  return (
    <Revealed>
      <NamedBox accessibilityLabel={spoken} style={styles.form}>
        {children}
        <FormActions
          isBusy={isBusy}
          other={
            edited && {
              title: 'Cancel',
              spoken: `Cancel ${noun} editing`,
              onPress: edited.onCancel,
            }
          }
          send={{
            ...words,
            isReady: details !== null,
            onPress: () => details && onSend(details),
          }}
        />
      </NamedBox>
    </Revealed>
  );
}

const styles = StyleSheet.create({ form: { gap: spacing.md } });
