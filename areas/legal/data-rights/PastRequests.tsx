import type { UseQueryResult } from '@tanstack/react-query';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import {
  dsrRequestName,
  dsrStatusWord,
  requestDates,
  secureResponseUrl,
} from '@/areas/legal/data-rights/data-rights-words';
import { RetryLine } from '@/components/RetryLine';
import { SectionTitle } from '@/components/SectionTitle';
import { TextLink } from '@/components/TextLink';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { openUrl } from '@/platform/browser';
import type { DataSubjectRequest } from '@/services/legal/compliance.service';
import { showToast } from '@/services/toast.service';
import { type CodeTable, entryOf } from '@/utils/code-words';

type PastRequestsProps = { read: UseQueryResult<DataSubjectRequest[]> };

export function PastRequests({ read }: PastRequestsProps) {
  const { data: requests, isError, isFetching, refetch } = read;
  return (
    <View>
      <SectionTitle title="My past requests" />
      {isError ? (
        <RetryLine
          isBusy={isFetching}
          onRetry={() => void refetch()}
          spoken="Load your requests again"
          text="Couldn't load your requests."
          way="link"
        />
      ) : null}
      {!requests && !isError ? (
        <ActivityIndicator
          accessibilityLabel="Loading your requests"
          color={obColors.action}
          size="small"
          style={styles.spinner}
        />
      ) : null}
      {requests?.length === 0 ? <Text style={styles.words}>No requests yet.</Text> : null}
      {requests?.map((request) => (
        <PastRequest key={request.id} request={request} />
      ))}
    </View>
  );
}

const STATUS_COLORS: Partial<CodeTable<DataSubjectRequest['status'], string>> = {
  completed: obColors.successInk,
  rejected: obColors.danger,
};

function PastRequest({ request }: { request: DataSubjectRequest }) {
  const { id, requestType, status, rejectionReason, responsePayloadUrl } = request;
  const name = dsrRequestName(requestType);
  const dates = requestDates(request);
  const response = secureResponseUrl(responsePayloadUrl);
  return (
    <View style={styles.request} testID={`data-rights-request-${id}`}>
      <Text style={styles.name}>{name}</Text>
      {dates ? <Text style={styles.words}>{dates}</Text> : null}
      <Text style={[styles.status, { color: entryOf(STATUS_COLORS, status) ?? obColors.inkBody }]}>
        {dsrStatusWord(status)}
      </Text>
      {rejectionReason ? <Text style={styles.words}>Reason: {rejectionReason}</Text> : null}
      {response ? (
        <TextLink
          appearance="original-blue"
          onPress={() =>
            openUrl(response).catch(() => showToast("Couldn't open the response.", 'error'))
          }
          role="link"
          spoken={`Open the response to ${name}`}
          style={styles.link}
          text="Open secure response"
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  spinner: { alignSelf: 'flex-start', marginVertical: spacing.md },
  request: {
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    gap: spacing.xs,
    paddingVertical: spacing.md,
  },
  name: { ...obType.bodyStrong, color: obColors.ink },
  words: { ...obType.meta, color: obColors.inkBody },
  status: obType.metaStrong,
  link: { alignSelf: 'flex-start' },
});
