import { Alert } from 'react-native';

export type AlertButton = {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
};

export type AlertPresenter = (title: string, message?: string, buttons?: AlertButton[]) => void;

/** Asks or tells something in the system's own dialog. Without buttons there is one "OK". */
export function showAlert(title: string, message?: string, buttons?: AlertButton[]): void {
  Alert.alert(title, message, buttons);
}

/** A browser has no such dialog, so the app draws its own there. The phone keeps the system's. */
export function setAlertPresenter(_presenter: AlertPresenter): void {}
