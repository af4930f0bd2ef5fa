import { useRouter } from 'expo-router';

import { supportChatRoute } from '@/areas/support/support-route-params';
import { Flag, PhoneCall } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import type { Appearance } from '@/components/theme/original-blue';
import { openUrl } from '@/platform/browser';
import { showToast } from '@/services/toast.service';

type SafetyRowsProps = {
  /** What a report is about. */
  bookingId?: string;
  appearance?: Appearance;
  separatorAfter?: boolean;
};

/** The ways out of danger. */
export function SafetyRows({ bookingId, appearance, separatorAfter = true }: SafetyRowsProps) {
  const router = useRouter();
  const call = () =>
    openUrl('tel:911').catch(() =>
      showToast('For immediate danger, call 911 from your phone.', 'error'),
    );
  const report = () =>
    router.push(
      supportChatRoute({
        bookingId,
        type: 'booking_issue',
        safetyConcern: '1',
        subject: 'Safety concern',
        description: 'I need help with a safety concern. ',
      }),
    );
  return (
    <>
      <ListRow
        accessibilityLabel="Call 911 for immediate danger"
        appearance={appearance}
        destructive
        icon={PhoneCall}
        onPress={() => void call()}
        subtitle="If you're in immediate danger"
        testID="safety-call-911"
        title="Call 911"
      />
      <ListRow
        accessibilityLabel="Report a safety concern"
        appearance={appearance}
        icon={Flag}
        onPress={report}
        separator={separatorAfter}
        testID="safety-report"
        title="Report a safety concern"
      />
    </>
  );
}
