import type { OpenedApp } from '@/tests/browser/harness';

/** What the service holds of one job: everything there is one of when nothing was lost or sent twice. */
export function booksOf({ service: { world } }: OpenedApp, bookingId: string) {
  const booking = world.bookings.get(bookingId);
  const work = world.jobWork.get(bookingId);
  const threads = [...world.conversations.values()].filter((one) => one.bookingId === bookingId);
  const photos = (type: string) => work?.photos.filter(({ photoType }) => photoType === type) ?? [];
  /** Out of the customer's wallet, in centavos. */
  const spent = [...(world.wallets.get(booking?.customerId ?? '')?.entries ?? [])]
    .filter((entry) => entry.bookingId === bookingId)
    .map(({ type, kind, amount }) => `${kind ?? type} ${-amount}`);
  return {
    requestPhotos: booking?.jobPhotos?.length ?? 0,
    said: threads
      .flatMap(({ messages }) => messages)
      .filter(({ messageType }) => messageType === 'text')
      .map(({ content }) => content),
    spent: spent.reverse(),
    charges: world.changeOrders
      .filter((one) => one.bookingId === bookingId)
      .map(({ status, additionalTotal }) => `${status} ${additionalTotal}`),
    checklistPhotos: photos('checklist').length,
    afterPhotos: photos('after').length,
    signatures: work?.signatures.length ?? 0,
    reviewPhotos: (work?.review as { imageUrls?: string[] } | null | undefined)?.imageUrls?.length,
    tips: work?.tips.map(({ amount }) => amount) ?? [],
    withdrawn: world.payoutBooks.payouts.map(({ amount }) => amount),
  };
}
