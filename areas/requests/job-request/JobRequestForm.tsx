import { StyleSheet, View } from 'react-native';

import { StillNeededSheet } from '@/areas/account/StillNeededSheet';
import { CustomerHeader } from '@/areas/frames/CustomerHeader';
import { AreaGate } from '@/areas/requests/job-request/AreaGate';
import { ClosedServiceBox } from '@/areas/requests/job-request/ClosedServiceBox';
import { DraftNotices } from '@/areas/requests/job-request/DraftNotices';
import { NoService, SessionEnded } from '@/areas/requests/job-request/OtherStates';
import { RequestParts } from '@/areas/requests/job-request/RequestParts';
import {
  useJobRequestForm,
  type JobRequestFormState,
} from '@/areas/requests/job-request/useJobRequestForm';
import { REQUEST_ADD_ADDRESS, REQUEST_BACK_LABEL } from '@/areas/requests/request-copy';
import { RequestFormPage, useFormLayout } from '@/areas/requests/request-form/RequestFormPage';
import { SendActions } from '@/areas/requests/request-form/SendActions';
import { LeaveQuestion } from '@/components/LeaveQuestion';
import { obColors } from '@/components/theme/original-blue';
import type { RequestDraft } from '@/services/requests/request-draft';
import { addressLine } from '@/utils/address-line';

type JobRequestFormProps = { accountId: string; draft: RequestDraft };

export function JobRequestForm({ accountId, draft }: JobRequestFormProps) {
  const { gutter } = useFormLayout();
  const form = useJobRequestForm(accountId, draft);
  const { leaving, isDraftSaved } = form;

  return (
    <View style={styles.screen}>
      <CustomerHeader
        backLabel={REQUEST_BACK_LABEL}
        gutter={gutter}
        idPrefix="request"
        onBack={leaving.back}
        title="Request quotes"
      />
      <Content form={form} />
      <LeaveQuestion
        confirmLabel={isDraftSaved ? 'Discard draft' : undefined}
        loading={leaving.isDiscarding}
        onCancel={leaving.stay}
        onConfirm={leaving.discard}
        visible={leaving.isAsking}
      />
    </View>
  );
}

function Content({ form }: { form: JobRequestFormState }) {
  const { draft, send, uploads, serviceName } = form;
  const { isPhone } = useFormLayout();
  if (form.hasSessionEnded) return <SessionEnded />;
  if (!draft.categoryId || !serviceName) return <NoService />;
  if (form.area.isGateShown) return <AreaGate form={form} />;

  return (
    <>
      <RequestFormPage
        {...form.scrolling}
        formTestID={isPhone ? 'request-form' : 'service-request-wide'}
        notices={<DraftNotices form={form} />}
        renderActions={(isInRail) =>
          form.isClosedBoxShown ? (
            <ClosedServiceBox form={form} />
          ) : (
            <SendActions
              areQuestionsReady={form.jobType.isReady}
              hasProblems={form.triedToSend && form.hasProblems}
              isInRail={isInRail}
              isSending={send.isSending}
              uploads={uploads}
              onSend={form.onSend}
              sendError={send.sendError}
            />
          )
        }
        scrollTestID="request-scroll"
        summary={{
          service: form.title,
          where:
            addressLine(draft.address, draft.barangay, draft.city, draft.province) ||
            REQUEST_ADD_ADDRESS,
          fields: form.fields,
        }}
        testID="request-screen"
      >
        <RequestParts form={form} />
      </RequestFormPage>
      <StillNeededSheet {...send.stillNeeded.sheet(form.onSend)} actionLabel="Save and send" />
    </>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
});
