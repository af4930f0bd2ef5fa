/** A browser's back button belongs to the browser. */
export function takeBackButton(_onPress: () => void): () => void {
  return () => {};
}

/**
 * For a view that covers the whole page: the browser's back button closes it and leaves the page where it is. Called when
 * the view opens; returns what to call when it has closed, however that came about.
 */
export function closeOnBrowserBack(close: () => void): () => void {
  window.history.pushState({ ...window.history.state, isCover: true }, '');
  // The router must not hear of the step back: it would take it for one to another screen.
  const onBack = (event: PopStateEvent) => {
    event.stopImmediatePropagation();
    stop();
    close();
  };
  const stop = () => window.removeEventListener('popstate', onBack, true);
  window.addEventListener('popstate', onBack, true);

  return () => {
    stop();
    if (!window.history.state?.isCover) return;
    const unheard = (event: PopStateEvent) => event.stopImmediatePropagation();
    window.addEventListener('popstate', unheard, { capture: true, once: true });
    window.history.back();
  };
}
