import type { AlertButton, AlertOptions, AlertPresenter } from './alerts';

export type { AlertButton, AlertOptions, AlertPresenter };

let present: AlertPresenter | null = null;

export function showAlert(
  title: string,
  message?: string,
  buttons?: AlertButton[],
  _options?: AlertOptions,
): void {
  present?.(title, message, buttons);
}

export function setAlertPresenter(presenter: AlertPresenter): void {
  present = presenter;
}
