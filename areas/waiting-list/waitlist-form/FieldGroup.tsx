import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { WaitlistField } from '@/areas/waiting-list/waitlist-form/rules';
import type { WaitlistFormState } from '@/areas/waiting-list/waitlist-form/useWaitlistForm';
import { Revealed } from '@/components/RevealingScrollView';
import { spacing } from '@/components/theme/tokens';

type FieldGroupProps = {
  form: WaitlistFormState;
  fields: readonly WaitlistField[];
  children: ReactNode;
};

/** The form is longer than a phone: the fields with the first thing to mend come back into view. */
export function FieldGroup({ form, fields, children }: FieldGroupProps) {
  const { count, field } = form.refusal;
  return (
    <Revealed call={field && fields.includes(field) ? count : 0}>
      <View style={styles.group}>{children}</View>
    </Revealed>
  );
}

const styles = StyleSheet.create({ group: { gap: spacing.base } });
