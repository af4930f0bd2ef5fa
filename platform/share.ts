import { Share } from 'react-native';

/** Opens the system's list of people and apps that a text can go to. Fails where there is none. */
export async function shareText(message: string): Promise<void> {
  await Share.share({ message });
}
