/** For a pending application that a reviewer sent back. */
export const RETURNED_COPY = {
  title: 'Changes needed',
  line: 'A reviewer asked you to change something before they decide.',
  reasonLabel: 'What to change',
  noReason: 'Message support to ask what to change.',
  action: 'Fix and send again',
};
