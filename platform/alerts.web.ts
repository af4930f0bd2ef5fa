import type { AlertButton, AlertPresenter } from './alerts';

export type { AlertButton, AlertPresenter };

let present: AlertPresenter | null = null;

export function showAlert(title: string, message?: string, buttons?: AlertButton[]): void {
  present?.(title, message, buttons);
}

export function setAlertPresenter(presenter: AlertPresenter): void {
  present = presenter;
}
