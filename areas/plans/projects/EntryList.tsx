import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { useListForms } from '@/areas/plans/projects/useListForms';
import { Card } from '@/components/Card';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

type EntryListProps<Entry> = {
  title: string;
  /** One of them, as a screen reader says it. */
  noun: string;
  entries: readonly Entry[];
  /** In place of the entries while there are none. */
  empty: string;
  /** Below them. */
  note?: string;
  renderEntry: (entry: Entry) => ReactNode;
  /** For the owner, who adds and changes entries in place. */
  forms: ReturnType<typeof useListForms> | null;
  renderEditForm: (entry: Entry) => ReactNode;
  addForm: ReactNode;
};

/** A part of a project that is a list. */
export function EntryList<Entry extends { id: string }>({
  title,
  noun,
  entries,
  empty,
  note,
  renderEntry,
  forms,
  renderEditForm,
  addForm,
}: EntryListProps<Entry>) {
  const add = forms && {
    label: '+ Add',
    spoken: `${forms.isAdding ? 'Hide' : 'Show'} add ${noun} form`,
    onPress: forms.toggleAdding,
    isOpen: forms.isAdding,
  };
  return (
    <Card appearance="original-blue" style={styles.card}>
      <SectionTitle link={add ?? undefined} title={title} />
      {entries.length === 0 ? <Text style={styles.note}>{empty}</Text> : null}
      {entries.map((entry, index) => (
        <View key={entry.id} style={[styles.entry, index > 0 && styles.next]}>
          {renderEntry(entry)}
          {forms?.editedId === entry.id ? renderEditForm(entry) : null}
        </View>
      ))}
      {note && entries.length > 0 ? <Text style={styles.note}>{note}</Text> : null}
      {forms ? addForm : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md, paddingTop: spacing.sm },
  entry: { gap: spacing.sm },
  next: {
    borderTopColor: obColors.line,
    borderTopWidth: borderWidth.thin,
    paddingTop: spacing.md,
  },
  note: { ...obType.meta, color: obColors.inkBody },
});
