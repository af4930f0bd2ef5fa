import { useToastStore, type ToastType } from '@/stores/toast.store';

/** Shows a short message at the top of the screen, in place of the one that is shown. */
export function showToast(message: string, type: ToastType = 'info'): void {
  useToastStore.getState().show(message, type);
}

export function showRetryableToast(
  message: string,
  onAction: () => void,
  type: ToastType = 'error',
): void {
  useToastStore.getState().show(message, type, { onAction, actionLabel: 'Retry' });
}
