import { StyleSheet, Text, View } from 'react-native';

import type { JobRequestFormState } from '@/areas/requests/job-request/useJobRequestForm';
import { WhereStep } from '@/areas/requests/job-request/WhereStep';
import { requestDescribePlaceholder } from '@/areas/requests/request-copy';
import { BudgetStep } from '@/areas/requests/request-form/BudgetStep';
import { ContentGroup } from '@/areas/requests/request-form/ContentGroup';
import { QuestionsStep } from '@/areas/requests/request-form/QuestionsStep';
import { ServiceHero } from '@/areas/requests/request-form/ServiceHero';
import { WhenStep } from '@/areas/requests/request-form/WhenStep';
import { Button } from '@/components/Button';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { isNightAt, NIGHT_NOTICE } from '@/services/requests/time-windows';

/** The parts of the signed-in form, from the service's photo down to the address. */
export function RequestParts({ form }: { form: JobRequestFormState }) {
  const { draft, slug, fields, change, uploads, jobType, specialty, send, scrolling } = form;
  const { triedToSend, start, serviceName, title, rules, now } = form;
  const scope = draft.serviceDescription.trim();
  const isNight = rules.asapAnyHour !== false && isNightAt(now, rules.table);

  return (
    <>
      <ServiceHero
        idPrefix="request"
        label={draft.subcategoryName && draft.subcategoryName !== serviceName ? serviceName : null}
        name={serviceName}
        photo={form.photo}
        slug={slug}
        title={title}
      />
      {scope ? (
        <View style={styles.scope} testID="request-scope">
          <Text style={styles.scopeTitle}>What this service covers</Text>
          <Text style={styles.scopeText}>{scope}</Text>
        </View>
      ) : null}
      <ContentGroup
        description={fields.description}
        disabled={send.isSending}
        hasQuestions={jobType.questions.length > 0}
        isDone={form.hasContent}
        limits={form.config.jobMedia}
        onDescribe={form.describe}
        ref={scrolling.sectionRef('group')}
        onSendWithoutFailed={form.onSendWithoutFailed}
        placeholder={start.suggestedWords || requestDescribePlaceholder(slug)}
        showErrors={triedToSend}
        showFailed={triedToSend && !form.isClosedBoxShown}
        uploads={uploads}
      >
        {specialty.suggestion ? (
          <Button
            appearance="original-blue"
            fullWidth={false}
            onPress={specialty.take}
            size="sm"
            title={`Use ${specialty.suggestion.name}`}
            variant="outline"
          />
        ) : null}
        {specialty.canKeepGeneral ? (
          <Button
            appearance="original-blue"
            fullWidth={false}
            onPress={specialty.keepGeneral}
            size="sm"
            title="Keep my request general"
            variant="outline"
          />
        ) : null}
      </ContentGroup>
      <QuestionsStep
        change={change}
        fields={fields}
        jobType={jobType}
        ref={scrolling.sectionRef('questions')}
        showErrors={triedToSend}
      />
      <WhenStep
        asapNotice={isNight ? NIGHT_NOTICE : null}
        change={change}
        disabled={send.isSending}
        fields={fields}
        now={now}
        ref={scrolling.sectionRef('when')}
        rules={rules}
        showErrors={triedToSend}
      />
      <BudgetStep
        change={change}
        fields={fields}
        ref={scrolling.sectionRef('budget')}
        subcategoryId={draft.subcategoryId}
      />
      <WhereStep
        area={form.area}
        draft={draft}
        ref={scrolling.sectionRef('where')}
        showErrors={triedToSend}
      />
    </>
  );
}

const styles = StyleSheet.create({
  scope: { ...obBox.card, gap: spacing.xs },
  scopeTitle: { ...obType.label, color: obColors.ink },
  scopeText: { ...obType.meta, color: obColors.inkBody },
});
