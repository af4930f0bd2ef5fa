import { type Href, useRouter } from 'expo-router';

import { goOverTo } from '@/services/account/go-over';
import type { Side } from '@/services/account/record-side';

/** Opens what somebody has on one side of a job, from whatever side they use the app on. */
export function useOpenAs(side: Side): (href: Href) => void {
  const router = useRouter();
  return (href) => {
    goOverTo(side);
    router.push(href);
  };
}
