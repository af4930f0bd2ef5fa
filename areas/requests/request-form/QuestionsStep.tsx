import type { Ref } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import {
  REQUEST_QUESTIONS_ERROR,
  REQUEST_QUESTIONS_LOAD_ERROR,
  REQUEST_QUESTIONS_LOAD_FIX,
} from '@/areas/requests/request-copy';
import { edgeOf, frameStyle } from '@/areas/requests/request-form/edges';
import {
  isAnswered,
  kindOf,
  withAnswer,
  withNumber,
  type ChangeFields,
  type RequestFields,
} from '@/areas/requests/request-form/fields';
import { FormInput } from '@/areas/requests/request-form/FormInput';
import type { JobTypeQuestions } from '@/areas/requests/request-form/job-type';
import { InlineError, neededTag, Step, Tag } from '@/areas/requests/request-form/Step';
import { Chip } from '@/components/Chip';
import { RetryLine } from '@/components/RetryLine';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { IntakeField } from '@/services/bookings/booking.types';

type AnswerProps = { fields: RequestFields; change: ChangeFields; showErrors: boolean };

type QuestionsStepProps = AnswerProps & {
  ref: Ref<View>;
  jobType: JobTypeQuestions;
  /** While no question is known. */
  tagWithoutQuestions?: 'optional' | null;
};

/** What the chosen job type asks. Not drawn when it asks nothing. */
export function QuestionsStep({
  ref,
  jobType,
  tagWithoutQuestions = null,
  ...answers
}: QuestionsStepProps) {
  const { questions, isLoading, isError, retry } = jobType;
  if (!isLoading && !isError && questions.length === 0) return null;

  const required = questions.filter(({ isRequired }) => isRequired);
  const allAnswered = required.every((one) => isAnswered(one, answers.fields.intakeAnswers));
  const tagWhenFree = questions.length > 0 ? 'optional' : tagWithoutQuestions;
  const tag = required.length > 0 ? neededTag(allAnswered) : tagWhenFree;
  return (
    <Step id="questions" ref={ref} tag={tag}>
      {isLoading ? (
        <ActivityIndicator
          accessibilityLabel="Loading the questions"
          color={obColors.action}
          size="small"
          style={styles.loading}
        />
      ) : null}
      {isError ? (
        <RetryLine
          card="pale"
          onRetry={retry}
          spoken="Try loading the questions again"
          testID="request-questions-error"
          text={REQUEST_QUESTIONS_LOAD_FIX}
          title={REQUEST_QUESTIONS_LOAD_ERROR}
        />
      ) : null}
      {questions.map((question) => (
        <Question key={question.fieldKey} question={question} {...answers} />
      ))}
      {answers.showErrors && !allAnswered ? (
        <InlineError message={REQUEST_QUESTIONS_ERROR} />
      ) : null}
    </Step>
  );
}

function Question({ question, ...answers }: AnswerProps & { question: IntakeField }) {
  const { label, helpText, isRequired } = question;
  return (
    <View style={styles.question}>
      <View style={styles.labelRow}>
        <Text style={styles.label}>{label}</Text>
        {isRequired ? (
          <Tag tag={neededTag(isAnswered(question, answers.fields.intakeAnswers))} />
        ) : null}
      </View>
      {helpText ? <Text style={styles.help}>{helpText}</Text> : null}
      <IntakeInput question={question} {...answers} />
    </View>
  );
}

function IntakeInput({
  question,
  fields,
  change,
  showErrors,
}: AnswerProps & { question: IntakeField }) {
  const { fieldKey, label, options, placeholder, unit, isRequired } = question;
  const { intakeAnswers, numberText } = fields;
  const answer = intakeAnswers[fieldKey];
  const edge = isRequired ? edgeOf(isAnswered(question, intakeAnswers), showErrors) : 'filled';
  const setAnswer = (value: string | boolean) =>
    change((now) => ({ intakeAnswers: withAnswer(now.intakeAnswers, fieldKey, value) }));

  const kind = kindOf(question);
  if (kind === 'number') {
    return (
      <View style={styles.numberRow}>
        <FormInput
          accessibilityLabel={label}
          edge={edge}
          inputMode="decimal"
          maxLength={200}
          onChangeText={(text) => change((now) => withNumber(now, fieldKey, text))}
          placeholder={placeholder || 'Enter a number'}
          style={styles.number}
          value={numberText[fieldKey] ?? ''}
        />
        {unit ? <Text style={styles.unit}>{unit}</Text> : null}
      </View>
    );
  }
  if (kind === 'text') {
    return (
      <FormInput
        accessibilityLabel={label}
        edge={edge}
        maxLength={200}
        onChangeText={setAnswer}
        placeholder={placeholder ?? ''}
        value={typeof answer === 'string' ? answer : ''}
      />
    );
  }
  const choices =
    kind === 'choice'
      ? (options ?? []).map((option) => ({ title: option, value: option }))
      : [
          { title: 'Yes', value: true },
          { title: 'No', value: false },
        ];
  return (
    <View
      accessibilityLabel={label}
      accessibilityRole="radiogroup"
      style={[styles.choices, isRequired && frameStyle(edge)]}
      testID={`request-question-${fieldKey}-choices`}
    >
      {choices.map(({ title, value }) => (
        <Chip
          key={title}
          appearance="original-blue"
          isChosen={answer === value}
          label={title}
          onPress={() => setAnswer(value)}
          paddingVertical={spacing.sm}
          role="radio"
          spoken={`${label}: ${title}`}
          style={styles.chip}
          textStyle={obType.metaStrong}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  loading: { alignSelf: 'flex-start' },
  question: { gap: spacing.sm },
  labelRow: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.sm },
  label: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
  help: { ...obType.meta, color: obColors.inkBody },
  numberRow: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  number: { flex: 1 },
  unit: { ...obType.body, color: obColors.inkBody, flexShrink: 1, maxWidth: '50%' },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  chip: { borderRadius: obRadius.field, minWidth: 64 },
});
