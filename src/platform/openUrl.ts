import { Linking } from 'react-native';

/** Hands an address ("tel:…") to whichever app on the phone opens it. */
export async function openUrl(url: string): Promise<void> {
  await Linking.openURL(url);
}

export function canOpenUrl(url: string): Promise<boolean> {
  return Linking.canOpenURL(url);
}
