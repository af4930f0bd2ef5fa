let captured: string | null = null;

/** Keeps what a sign-in page wrote behind the address's "#", and takes it out of the address that people copy. */
function captureWebSocialCallback(): void {
  const { pathname, search, hash } = window.location;
  if (!hash || !/^\/auth\/social-done\/?$/.test(pathname)) return;
  captured = hash;
  window.history.replaceState(window.history.state, '', pathname + search);
}

/** What was kept, for one read. */
export function takeCapturedSocialCallbackHash(): string | null {
  const hash = captured;
  captured = null;
  return hash;
}

captureWebSocialCallback();
