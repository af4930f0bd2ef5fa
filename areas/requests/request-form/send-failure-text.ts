import { REQUEST_SEND_FAILED, REQUEST_UNAVAILABLE_AT_ADDRESS } from '@/areas/requests/request-copy';
import { getErrorMessage } from '@/services/http/error-message';
import { apiErrorInfo, describeMediaError } from '@/services/media/media-errors';

/** Why a request didn't go out, where nothing but another try helps. */
export function sendFailureText(error: unknown): string {
  const { code } = apiErrorInfo(error);
  // The service's own words may call a whole town closed where only the service, or the one address, is meant.
  if (code === 'AREA_NOT_OPEN' || code === 'OUTSIDE_COVERAGE')
    return REQUEST_UNAVAILABLE_AT_ADDRESS;
  return code?.startsWith('JOB_MEDIA_')
    ? describeMediaError(error)
    : getErrorMessage(error, REQUEST_SEND_FAILED);
}
