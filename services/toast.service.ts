import { useToastStore, type ToastType } from '@/stores/toast.store';

/** Shows a short message at the top of the screen, in place of the one that is shown. */
export function showToast(message: string, type: ToastType = 'info', about?: string): void {
  useToastStore.getState().show(message, type, { about });
}

/** A new try takes the failure of the last one away, and no other message. */
export function hideToastAbout(what: string): void {
  const toast = useToastStore.getState();
  if (toast.visible && toast.about === what) toast.hide();
}

export function showRetryableToast(
  message: string,
  onAction: () => void,
  type: ToastType = 'error',
): void {
  useToastStore.getState().show(message, type, { onAction, actionLabel: 'Retry' });
}
