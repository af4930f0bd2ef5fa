// A sign-in page comes back to a page of its own in the browser build only. On the phone it opens the app.
export const takeCapturedSocialCallbackHash = (): string | null => null;
