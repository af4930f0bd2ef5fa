import { createPlainStore } from '@/services/storage/plain-store';

/** Session flags and markers that need no protection. */
export const storage = createPlainStore('dalvenora-auth');
