import { Linking } from 'react-native';

const CLOSED_CHECK_MS = 250;

function openWindow(url: string, features?: string): Window {
  const opened = window.open(url, '_blank', features);
  if (!opened) throw new Error('The browser blocked the window.');
  return opened;
}

/**
 * While the app is developed, its local service shows pages in place of those of other companies. A finished build opens
 * theirs, whatever service it talks to.
 */
const isLocalPage = (address: string): boolean =>
  __DEV__ && /^http:\/\/(localhost|127\.0\.0\.1):\d+\//.test(address);

export async function openInAppBrowser(url: string): Promise<void> {
  const localPage = new URL(url).searchParams.get('local-page') ?? '';
  openWindow(isLocalPage(localPage) ? localPage : url);
}

/** Google and Facebook would turn the local service away. */
function signInPage(url: string): string {
  const { searchParams } = new URL(url);
  const callback = searchParams.get('redirect_uri') ?? '';
  return isLocalPage(callback) ? new URL(`sign-in-page?${searchParams}`, callback).href : url;
}

/**
 * A browser can't watch another site's window for the app's own link scheme. The page at the end of the sign-in tells
 * instead: opener.postMessage({ returnedTo: '<the full return address>' }, '*').
 */
export async function openAuthBrowser(url: string, returnUrl: string): Promise<string | null> {
  const page = openWindow(signInPage(url), 'popup,width=420,height=720');
  return new Promise((resolve) => {
    const finish = (reached: string | null) => {
      window.removeEventListener('message', onMessage);
      clearInterval(timer);
      page.close();
      resolve(reached);
    };
    const onMessage = (event: MessageEvent<{ returnedTo?: unknown } | null>) => {
      const reached = event.source === page ? event.data?.returnedTo : undefined;
      if (typeof reached === 'string' && reached.startsWith(returnUrl)) finish(reached);
    };
    const timer = setInterval(() => {
      if (page.closed) finish(null);
    }, CLOSED_CHECK_MS);
    window.addEventListener('message', onMessage);
  });
}

export async function openUrl(url: string): Promise<void> {
  await Linking.openURL(url);
}

export function canOpenUrl(url: string): Promise<boolean> {
  return Linking.canOpenURL(url);
}
