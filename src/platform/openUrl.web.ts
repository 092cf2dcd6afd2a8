import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Links');

/** Hands an address ("tel:…") to whichever app on the phone opens it. */
export function openUrl(address: string): Promise<void> {
  return phone.openURL(address);
}

export function canOpenUrl(address: string): Promise<boolean> {
  return phone.canOpenURL(address);
}
