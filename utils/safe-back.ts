type BackRouter = {
  back: () => void;
  replace: (route: string) => void;
  canGoBack?: () => boolean;
};

/** A screen opened from a link has nothing to go back to: it is replaced with the fallback instead. */
export function safeBack(router: BackRouter, fallback: string): void {
  if (!router.canGoBack || router.canGoBack()) router.back();
  else router.replace(fallback);
}
