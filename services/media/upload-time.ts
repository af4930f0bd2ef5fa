import { UPLOAD_TIMEOUT_MS } from '@/services/http/api-client.service';

/** Of a weak connection. */
const BYTES_PER_MS = 20;

/** How long a file of so many bytes may take to go up. */
export const uploadTimeMs = (bytes: number): number => UPLOAD_TIMEOUT_MS + bytes / BYTES_PER_MS;
