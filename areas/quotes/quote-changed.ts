export const QUOTE_CHANGED = 'This quote has changed. Check the price and time before you go on.';

/** The price or the time is another one than the customer has read, and nothing was sent. */
export class QuoteChangedError extends Error {
  override message = QUOTE_CHANGED;
}
