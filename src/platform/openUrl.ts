import { Linking } from 'react-native';

/** Hands an address ("tel:…") to whichever app on the phone opens it. */
export async function openUrl(address: string): Promise<void> {
  await Linking.openURL(address);
}

export function canOpenUrl(address: string): Promise<boolean> {
  return Linking.canOpenURL(address);
}
