import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import type { NewQuoteTemplate } from '@/services/provider/provider-tools.types';

import { Refusal, removeFrom, type Routes } from '../../routes';
import { selfOf } from './provider-self';

const MOST_TEMPLATES = 50;

const Template: z.ZodType<NewQuoteTemplate> = z.object({
  name: z.string().trim().min(1).max(120),
  items: z
    .array(
      z.object({
        description: z.string().min(1).max(500),
        quantity: z.number().min(0.01).max(99_999),
        unit: z.string().min(1).max(30),
        unitPrice: z.number().int().min(1).max(100_000_000),
        itemType: z.enum(['labor', 'materials', 'equipment', 'other']),
      }),
    )
    .min(1)
    .max(20),
  categoryId: z.string().optional(),
  subcategoryId: z.string().optional(),
});

/** Lines that a Service Provider quotes often. */
export const quoteTemplateRoutes: Routes = {
  'GET /providers/me/quote-templates': (call) => ({ data: selfOf(call).quoteTemplates }),

  'POST /providers/me/quote-templates': (call) => {
    const { quoteTemplates } = selfOf(call);
    const template = { id: randomUUID(), ...call.read(Template) };
    if (quoteTemplates.length >= MOST_TEMPLATES)
      throw new Refusal(409, 'TOO_MANY_TEMPLATES', `You can keep up to ${MOST_TEMPLATES}.`);
    quoteTemplates.push(template);
    return { status: 201, data: template };
  },

  'DELETE /providers/me/quote-templates/:id': (call) =>
    removeFrom(selfOf(call).quoteTemplates, call.params.id, 'Template'),
};
