/** Whether testers can send feedback from the app, and so whether layouts keep room for its button. */
export function isTesterFeedbackEnabled(): boolean {
  return false;
}
