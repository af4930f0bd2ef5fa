import { createPlainStore } from '@/services/plain-store';

/** Session flags and markers that need no protection. */
export const storage = createPlainStore('dalvenora-auth');
