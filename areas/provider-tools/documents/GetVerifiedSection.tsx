import { StyleSheet, Text, View } from 'react-native';

import { ClearanceFormCard } from '@/areas/provider-tools/documents/ClearanceFormCard';
import {
  CLEARANCE_KIND_TITLES,
  CLEARANCE_KINDS,
  describeClearance,
  trustBadgeRuleLines,
  trustLevelWords,
} from '@/areas/provider-tools/documents/clearance-words';
import { useClearanceForm } from '@/areas/provider-tools/documents/useClearanceForm';
import { FormError } from '@/components/FormError';
import { FileText, IdCard, ShieldCheck } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { Notice } from '@/components/Notice';
import { Revealed } from '@/components/RevealingScrollView';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { TrustRecord } from '@/services/provider/provider-self.types';
import { formatCalendarDay } from '@/utils/calendar-day-entry';
import { ratingText } from '@/utils/rating';

type GetVerifiedSectionProps = {
  trust: TrustRecord;
  /** One of the clearances does, or soon will. */
  mayStopRequests: boolean;
};

/** The trust badge, the checks behind it, and the way to send a clearance. */
export function GetVerifiedSection({ trust, mayStopRequests }: GetVerifiedSectionProps) {
  const view = useClearanceForm();
  const { top } = trust;
  const isIdVerified = trust.id?.state === 'verified';
  const rules = trustBadgeRuleLines(trust.rules);

  return (
    <View style={styles.section} testID="get-verified">
      <Text accessibilityRole="header" style={styles.title}>
        Your checks
      </Text>
      <Text style={styles.level} testID="get-verified-level">
        Your badge: {trustLevelWords(trust)}
      </Text>
      <Text style={styles.text}>
        {mayStopRequests ? '' : 'Clearances never stop you getting requests. '}
        Customers see your badge and which checks were done.
        {trust.graceEndsOn
          ? ` Add them by ${formatCalendarDay(trust.graceEndsOn)} if you can.`
          : ''}
      </Text>
      {rules.length > 0 ? (
        <View style={styles.rules} testID="get-verified-rules">
          {rules.map((rule) => (
            <Text key={rule} style={styles.text}>
              {rule}
            </Text>
          ))}
        </View>
      ) : null}
      <View accessibilityLabel="Your checks" role="list">
        <ListRow
          appearance="original-blue"
          icon={IdCard}
          subtitle={isIdVerified ? 'Checked by our team' : 'Being checked'}
          title="Valid ID"
        />
        {CLEARANCE_KINDS.map((kind) => {
          const check = trust[kind];
          if (!check) return null;
          const { line, canSend } = describeClearance(kind, check, isIdVerified);
          const title = CLEARANCE_KIND_TITLES[kind];
          return (
            <ListRow
              key={kind}
              accessibilityLabel={`${title}, ${line}`}
              appearance="original-blue"
              // What is under way belongs to the clearance that was chosen before.
              disabled={canSend && view.isBusy}
              icon={FileText}
              onPress={canSend ? () => view.open(kind) : undefined}
              subtitle={line}
              title={title}
            />
          );
        })}
        <ListRow
          appearance="original-blue"
          icon={ShieldCheck}
          separator={false}
          subtitle={`Rating ${ratingText(top?.rating)}, ${top?.jobs ?? 0} jobs, ${top?.reviews ?? 0} reviews`}
          title="Top Service Provider"
        />
      </View>
      {view.form ? (
        <Revealed key={view.form.kind}>
          <ClearanceFormCard form={view.form} view={view} />
        </Revealed>
      ) : null}
      {view.message?.isProblem ? (
        <FormError appearance="original-blue" text={view.message.text} />
      ) : view.message ? (
        <Notice text={view.message.text} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  title: { ...obType.title, color: obColors.ink },
  level: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
  rules: { gap: spacing.xs },
});
