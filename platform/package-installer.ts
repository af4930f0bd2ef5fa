import * as IntentLauncher from 'expo-intent-launcher';

export type ActivityRequest = {
  action: string;
  /** The address that the activity works on. */
  data: string;
  type?: string;
  flags?: number;
};

/**
 * Opens a screen of Android or of another app, and settles when the person is back. Only one can be waited for at a
 * time: another start fails with the code "E_ACTIVITY_ALREADY_STARTED".
 */
export async function startActivity({ action, ...request }: ActivityRequest): Promise<void> {
  await IntentLauncher.startActivityAsync(action, request);
}
