import { REQUEST_SEND_FAILED } from '@/areas/requests/request-copy';
import { getErrorMessage } from '@/services/http/error-message';
import { apiErrorInfo, describeMediaError } from '@/services/media/media-errors';

/** Why a request didn't go out, where nothing but another try helps. */
export const sendFailureText = (error: unknown): string =>
  apiErrorInfo(error).code?.startsWith('JOB_MEDIA_')
    ? describeMediaError(error)
    : getErrorMessage(error, REQUEST_SEND_FAILED);
