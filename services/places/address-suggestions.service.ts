/** Address suggestions for signed-in customers. The service relays a place search, so no key lives in the app. */
import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';

const mapsProfileSchema = z.object({
  schemaVersion: z.literal(1),
  provider: z.literal('google'),
  revision: z.literal('google-v1'),
  addressSearchAvailable: z.literal(true),
  clientAddressSearchEnabled: z.literal(true),
});

const suggestionSchema = z.object({
  placeId: z.string().regex(/^[A-Za-z0-9_-]{10,512}$/),
  mainText: z.string().trim().min(1),
  secondaryText: z.string().default(''),
});

const areaName = z.string().nullable().default(null);
const addressSchema = z.object({
  fullAddress: z.string().trim().min(1),
  barangay: areaName,
  city: areaName,
  province: areaName,
});

const suggestionsAnswer = z.object({
  success: z.literal(true),
  data: z.object({ suggestions: z.array(suggestionSchema).max(5).default([]) }),
});

const placeAnswer = z.object({
  success: z.literal(true),
  data: z.object({
    found: z.literal(true),
    addressSource: z.literal('google_places'),
    address: addressSchema,
  }),
});

export type AddressSuggestion = z.infer<typeof suggestionSchema>;
export type SuggestedAddress = z.infer<typeof addressSchema>;

/** A search and the look-up of what was picked from it name the same session: the two are billed as one. */
interface SuggestionCall {
  revision: string;
  sessionToken: string;
  signal: AbortSignal;
}

/** The revision that the service wants named in each call, or null while it offers no suggestions. */
export function suggestionRevision(clientConfig: unknown): string | null {
  const config = z.object({ mapsProfile: mapsProfileSchema }).safeParse(clientConfig);
  return config.success ? config.data.mapsProfile.revision : null;
}

const callOptions = ({ revision, signal }: SuggestionCall) => ({
  auth: 'session-no-replay' as const,
  signal,
  headers: { 'X-Address-Search-Revision': revision },
});

export async function suggestAddresses(
  q: string,
  call: SuggestionCall,
): Promise<AddressSuggestion[]> {
  const { sessionToken } = call;
  const response = await apiClient.post(
    '/api/v1/geo/autocomplete',
    { q, sessionToken },
    callOptions(call),
  );
  return suggestionsAnswer.parse(response.data).data.suggestions;
}

export async function getSuggestedAddress(
  placeId: string,
  call: SuggestionCall,
): Promise<SuggestedAddress> {
  const { sessionToken } = call;
  const response = await apiClient.post(
    '/api/v1/geo/place',
    { placeId, sessionToken },
    callOptions(call),
  );
  return placeAnswer.parse(response.data).data.address;
}
