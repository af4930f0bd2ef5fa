import { showAlert } from '@/platform/alerts';
import { canOpenUrl, openUrl } from '@/platform/browser';

/** Hands a destination over to the maps app of that name, and says so when there is none. */
export async function openMapsApp(
  link: string,
  appName: string,
  address = 'the address above',
): Promise<void> {
  try {
    if (await canOpenUrl(link)) await openUrl(link);
    else showAlert(appName, `Couldn't open ${appName}. Install it, or use ${address}.`);
  } catch {
    showAlert(appName, `Couldn't open ${appName}. Try again.`);
  }
}
