/** Whether a service takes requests at the place of a job. */
import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';
import type { JobPlace } from '@/services/places/job-place';

/** Where a service is asked for. */
export interface JobLocation extends JobPlace {
  categoryId: string;
}

const answerSchema = z.object({
  next: z.enum(['continue', 'waitlist', 'choose_service', 'choose_area']),
});

export type RequestAreaAnswer = z.infer<typeof answerSchema>['next'];

export async function checkRequestArea(
  { categoryId, latitude, longitude, city, province }: JobLocation,
  subcategoryId: string | null,
): Promise<RequestAreaAnswer> {
  const town = { city: city.trim(), province: province.trim() };
  const response = await apiClient.post('/api/v1/bookings/job-request/area-check', {
    categoryId,
    ...(subcategoryId ? { subcategoryId } : {}),
    latitude,
    longitude,
    ...(town.city && town.province ? town : {}),
  });
  return answerSchema.parse(response.data?.data).next;
}
