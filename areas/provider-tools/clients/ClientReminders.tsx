import { StyleSheet, Text } from 'react-native';

import { ReminderForm } from '@/areas/provider-tools/reminders/ReminderForm';
import { ReminderRow } from '@/areas/provider-tools/reminders/ReminderRow';
import { Card } from '@/components/Card';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { FollowUpReminder } from '@/services/provider/provider-tools.types';

type ClientRemindersProps = { customerId: string; reminders: readonly FollowUpReminder[] };

/** What is still to be done about a client. */
export function ClientReminders({ customerId, reminders }: ClientRemindersProps) {
  return (
    <Card appearance="original-blue" style={styles.card}>
      <Text accessibilityRole="header" style={styles.title}>
        Follow-up reminders
      </Text>
      {reminders
        .filter(({ status }) => status === 'pending')
        .map((reminder) => (
          <ReminderRow
            key={reminder.id}
            failure="Could not update the reminder."
            reminder={{ ...reminder, customerName: null }}
          />
        ))}
      <ReminderForm
        action="Set"
        customerId={customerId}
        placeholder="Reminder (e.g. follow up on repair)"
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  title: { ...obType.title, color: obColors.ink },
});
