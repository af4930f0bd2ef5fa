/** What the service writes in place of a contact detail that must not be shared before a booking. */
const CONTACT_HIDDEN_PLACEHOLDER = '[contact details hidden before booking]';

// The service has two wordings; people see one.
const PLACEHOLDERS = /\[contact details hidden (?:before booking|until you book)\]/g;

type ContactSegment = { text: string; hidden: boolean };

/** A text written by a person, cut at the places where the service hid something. */
export function splitHiddenContact(text: string): ContactSegment[] {
  const segments: ContactSegment[] = [];
  let from = 0;
  for (const { index, 0: found } of text.matchAll(PLACEHOLDERS)) {
    if (index > from) segments.push({ text: text.slice(from, index), hidden: false });
    segments.push({ text: CONTACT_HIDDEN_PLACEHOLDER, hidden: true });
    from = index + found.length;
  }
  if (from < text.length) segments.push({ text: text.slice(from), hidden: false });
  return segments;
}
