/** The way to the payment page of a card or an e-wallet, and back. */
import { canOpenUrl, openInAppBrowser, openUrl } from '@/platform/browser';
import { sendUnderId } from '@/services/http/send-once';
import type { ExternalPaymentMethod } from '@/services/payments/payment-methods';
import { createPaymentIntent, type PaymentIntent } from '@/services/payments/payments.service';

/** Named when a hosted payment is started: the page then leads back into the app. */
export const checkoutReturnTarget = () => 'app';

/**
 * Asks for a page to pay a booking on, and once more where the answer is lost: nobody can pay on a page that they never saw,
 * but the booking counts as being paid there.
 */
export const startHostedPayment = (
  bookingId: string,
  method: ExternalPaymentMethod,
): Promise<PaymentIntent> =>
  sendUnderId(() =>
    createPaymentIntent(bookingId, method, undefined, { returnTo: checkoutReturnTarget() }),
  );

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
