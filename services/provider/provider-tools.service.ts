/** The tools with which a Service Provider works faster. */
import { apiClient } from '@/services/http/api-client.service';
import { sendOrFind } from '@/services/http/send-or-find';
import { answerRecord, answerRecords } from '@/services/http/service-answer';
import {
  categoryInsightRecord,
  quoteTemplateRecord,
  type CategoryInsight,
  type NewQuoteTemplate,
  type QuoteTemplate,
} from '@/services/provider/provider-tools.types';
import { isSameLine } from '@/services/quotes/quote-lines';
import { pathSegment } from '@/utils/path-segment';

export * from '@/services/provider/provider-tools.types';

const TEMPLATES = '/api/v1/providers/me/quote-templates';

export const listTemplates = async (): Promise<QuoteTemplate[]> =>
  answerRecords(await apiClient.get(TEMPLATES), quoteTemplateRecord);

export const createTemplate = (template: NewQuoteTemplate): Promise<QuoteTemplate> =>
  sendOrFind({
    what: 'add a quote template',
    send: async () => answerRecord(await apiClient.post(TEMPLATES, template), quoteTemplateRecord),
    find: async () => (await listTemplates()).find((saved) => isSame(saved, template)) ?? null,
  });

const isSame = (saved: QuoteTemplate, { name, items, ...scope }: NewQuoteTemplate) =>
  saved.name === name &&
  (saved.categoryId ?? '') === (scope.categoryId ?? '') &&
  (saved.subcategoryId ?? '') === (scope.subcategoryId ?? '') &&
  saved.items?.length === items.length &&
  items.every((item, index) => isSameLine(item, saved.items?.[index]));

export async function deleteTemplate(id: string): Promise<void> {
  await sendOrFind({
    what: `delete the quote template ${id}`,
    send: () => apiClient.delete(`${TEMPLATES}/${pathSegment(id)}`),
    find: async () => !(await listTemplates()).some((saved) => saved.id === id),
  });
}

export const getCategoryInsights = async (): Promise<CategoryInsight[]> =>
  answerRecords(await apiClient.get('/api/v1/providers/me/insights'), categoryInsightRecord);
