/** The gap above and below the floating "Feedback" button. */
export const FEEDBACK_BUTTON_BOTTOM_GAP = 12;

/** The strip that a screen without a tab bar keeps free for the button; none until there is a button. */
export function useTesterFeedbackStrip(): number {
  return 0;
}

export function TesterFeedbackButton() {
  return null;
}
