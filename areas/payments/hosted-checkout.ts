/** The way to the payment page of a card or an e-wallet, and back. */
import { canOpenUrl, openInAppBrowser, openUrl } from '@/platform/browser';

/** Named when a hosted payment is started: the page then leads back into the app. */
export const checkoutReturnTarget = () => 'app';

export const isHttpsCheckoutUrl = (value: unknown): value is string =>
  typeof value === 'string' && /^https:\/\/\S+$/i.test(value.trim());

/** Whether the page was opened. Only a secure address ever is. */
export async function openHostedCheckoutUrl(address: unknown): Promise<boolean> {
  if (!isHttpsCheckoutUrl(address)) return false;
  const url = address.trim();
  try {
    await openInAppBrowser(url);
    return true;
  } catch {
    // Some phones have no browser that opens inside another app.
  }
  try {
    if (!(await canOpenUrl(url))) return false;
    await openUrl(url);
    return true;
  } catch {
    return false;
  }
}
