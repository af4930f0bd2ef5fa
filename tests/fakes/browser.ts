type AuthPage = (url: string, returnUrl: string) => Promise<string | null>;

const closedAtOnce: AuthPage = () => Promise.resolve(null);
let authPage = closedAtOnce;
let refuses = false;

/** Every address that was opened, in the app or outside of it. */
export const openedUrls: string[] = [];

afterEach(() => {
  openedUrls.length = 0;
  authPage = closedAtOnce;
  refuses = false;
});

/** Plays the provider's sign-in page: answers with the address that it reaches, or null when it is closed. */
export function onAuthPage(answer: AuthPage): void {
  authPage = answer;
}

/** From now on in this test no address can be opened. */
export function refuseToOpen(): void {
  refuses = true;
}

async function open(url: string): Promise<void> {
  if (refuses) throw new Error('No app can open this address.');
  openedUrls.push(url);
}

export const openInAppBrowser = open;
export const openUrl = open;
export const canOpenUrl = (_url: string) => Promise.resolve(!refuses);

export async function openAuthBrowser(url: string, returnUrl: string): Promise<string | null> {
  await open(url);
  return authPage(url, returnUrl);
}
