import type { AlertButton, AlertPresenter } from '../../platform/alerts';

export type { AlertButton, AlertPresenter };

export type ShownAlert = { title: string; message?: string; buttons: AlertButton[] };

const shown: ShownAlert[] = [];

afterEach(() => {
  shown.length = 0;
});

export function showAlert(title: string, message?: string, buttons?: AlertButton[]): void {
  shown.push({ title, message, buttons: buttons?.length ? buttons : [{ text: 'OK' }] });
}

export function setAlertPresenter(_presenter: AlertPresenter): void {}

/** The alerts that the person has been shown in this test, oldest first. */
export const shownAlerts: readonly ShownAlert[] = shown;

/** Presses a button of the latest alert. */
export function pressAlertButton(text: string): void {
  const alert = shown[shown.length - 1];
  const button = alert?.buttons.find((each) => each.text === text);
  if (!button) throw new Error(`No alert button "${text}" is shown`);
  button.onPress?.();
}
