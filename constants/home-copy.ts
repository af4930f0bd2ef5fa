/** What a screen reader says of the notification bell. */
export function homeBellLabel(unread: number): string {
  return unread > 0 ? `Notifications, ${unread} new` : 'Notifications';
}

export const PAY_AFTER_QUOTE = 'Pay only after you accept a quote.';
export const HOME_HELP_CUE = 'Get help';

/** The name to greet somebody by; test accounts go without one. */
export function shownFirstName(name?: string | null): string {
  const trimmed = name?.trim() ?? '';
  return /^test\b/i.test(trimmed) ? '' : trimmed;
}
