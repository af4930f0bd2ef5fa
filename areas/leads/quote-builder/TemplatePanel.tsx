import { useQuery } from '@tanstack/react-query';
import { ActivityIndicator, StyleSheet } from 'react-native';

import { fitsRequest, rowsOfTemplate, type LineRow } from '@/areas/leads/quote-builder/line-items';
import { Hint, Panel } from '@/areas/leads/quote-builder/parts';
import { ErrorState } from '@/components/ErrorState';
import { ListRow } from '@/components/ListRow';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { quoteTemplatesQuery } from '@/services/provider/provider-tools.cache';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import { showToast } from '@/services/toast.service';
import { counted } from '@/utils/duration-format';

type TemplatePanelProps = { request: ProviderJobRequest; onUse: (rows: LineRow[]) => void };

/** Saved lines that fit the request, to fill the quote with. */
export function TemplatePanel({ request, onUse }: TemplatePanelProps) {
  const { data, isFetching, refetch } = useQuery(quoteTemplatesQuery);
  if (!data && isFetching)
    return <ActivityIndicator accessibilityLabel="Loading" color={obColors.action} />;
  if (!data)
    return (
      <ErrorState
        appearance="original-blue"
        compact
        message="Couldn't load your templates. You can still type the quote."
        onRetry={() => void refetch()}
        title="Quote templates unavailable"
      />
    );
  const fitting = data.filter((template) => fitsRequest(template, request));
  if (fitting.length === 0)
    return <Hint text="No templates for this service yet. Add one in Profile, Quote templates." />;
  return (
    <Panel style={styles.list}>
      {fitting.map((template, index) => {
        const items = counted(template.items?.length ?? 0, 'item');
        return (
          <ListRow
            key={template.id}
            accessibilityLabel={`Use template ${template.name}, ${items}`}
            appearance="original-blue"
            onPress={() => {
              onUse(rowsOfTemplate(template));
              showToast(`Loaded "${template.name}"`, 'success');
            }}
            separator={index < fitting.length - 1}
            subtitle={items}
            title={template.name}
          />
        );
      })}
    </Panel>
  );
}

// The rows have room of their own.
const styles = StyleSheet.create({ list: { gap: 0, paddingVertical: spacing.xs } });
