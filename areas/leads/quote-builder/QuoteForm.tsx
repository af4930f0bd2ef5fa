import { StyleSheet, View } from 'react-native';

import { QuoteSlotPicker } from '@/areas/leads/QuoteSlotPicker';
import { LineItems } from '@/areas/leads/quote-builder/LineItems';
import { ErrorBox, Hint, LongText, Section } from '@/areas/leads/quote-builder/parts';
import { PassSection } from '@/areas/leads/quote-builder/PassSection';
import { PriceSection } from '@/areas/leads/quote-builder/PriceSection';
import { INCLUDED_LENGTH, jobLengthOf } from '@/areas/leads/quote-builder/quote-fields';
import { TotalBox } from '@/areas/leads/quote-builder/TotalBox';
import type { QuoteForm as Form } from '@/areas/leads/quote-builder/useQuoteForm';
import type { QuoteRequest } from '@/areas/leads/quote-builder/useQuoteRequest';
import type { QuoteSend } from '@/areas/leads/quote-builder/useQuoteSend';
import { ColumnInput } from '@/components/ColumnInput';
import { FieldError } from '@/components/FieldError';
import { RadioChips } from '@/components/RadioChips';
import { spacing } from '@/components/theme/tokens';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';

type QuoteFormProps = {
  quoted: QuoteRequest;
  request: ProviderJobRequest;
  form: Form;
  send: QuoteSend;
};

export function QuoteForm({ quoted, request, form, send }: QuoteFormProps) {
  const { fields, change } = form;
  // Taken out here: `send` changes with every letter, and the strip of days would be drawn again with it.
  const { clearError } = send;
  return (
    <View style={styles.form}>
      <PriceSection form={form} onUseBudget={clearError} />
      {fields.isItemized ? (
        <LineItems
          minimum={form.minimum}
          onChange={(rows) => change({ rows })}
          request={request}
          rows={fields.rows}
        />
      ) : null}
      <JobLength form={form} />
      <Section title="What is included">
        <LongText
          accessibilityLabel="What is included"
          hint={`At least ${INCLUDED_LENGTH.least} characters.`}
          most={INCLUDED_LENGTH.most}
          onChangeText={(included) => change({ included })}
          placeholder="Example: Clean and check one split-type aircon, including the drain line."
          value={fields.included}
        />
      </Section>
      <Section title="Could change if (optional)">
        <LongText
          accessibilityLabel="Could change if (optional)"
          hint="What could make the final price different."
          most={INCLUDED_LENGTH.most}
          onChangeText={(couldChangeIf) => change({ couldChangeIf })}
          placeholder="Example: Parts need replacing after inspection."
          value={fields.couldChangeIf}
        />
      </Section>
      <View style={styles.when}>
        <QuoteSlotPicker
          {...quoted.slots.rules}
          dayOffDates={quoted.slots.dayOffDates}
          onChange={(slot) => {
            change({ slot });
            clearError();
          }}
          value={fields.slot}
        />
        {form.hasCustomersTime ? (
          <Hint text="Set to the customer's time. You can change it." />
        ) : null}
      </View>
      <TotalBox bookingId={quoted.id} price={form.price} />
      <ErrorBox text={send.error} />
      <PassSection id={quoted.id} />
    </View>
  );
}

const UNITS = [
  { value: 'hours', label: 'Hours' },
  { value: 'days', label: 'Days' },
] as const;

const LENGTH_WORDS = {
  hours: {
    hint: 'The customer sees this on your quote.',
    problem: 'Use a number of hours, from 0.25 to 24. For longer jobs, choose Days.',
  },
  days: {
    hint: 'You are held for these whole days from the start.',
    problem: 'Use a whole number of days, from 1 to 365.',
  },
};

function JobLength({ form: { fields, change } }: { form: Form }) {
  const words = LENGTH_WORDS[fields.jobLengthUnit];
  return (
    <Section title="How long the job takes (optional)">
      <View style={styles.length}>
        <View style={styles.number}>
          <ColumnInput
            accessibilityLabel="How long the job takes"
            keyboardType="numeric"
            onChangeText={(jobLength) => change({ jobLength })}
            placeholder="0"
            value={fields.jobLength}
          />
        </View>
        <RadioChips
          appearance="original-blue"
          hideLabel
          label="Hours or days"
          onChange={(unit) => unit && change({ jobLengthUnit: unit })}
          options={UNITS}
          value={fields.jobLengthUnit}
        />
      </View>
      {jobLengthOf(fields) ? (
        <Hint text={words.hint} />
      ) : (
        <FieldError appearance="original-blue" text={words.problem} />
      )}
    </Section>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.lg },
  when: { gap: spacing.sm },
  length: { alignItems: 'center', flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  number: { flexBasis: 96, flexGrow: 1 },
});
