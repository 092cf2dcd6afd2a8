import { simulatedFacility } from './simulated/facilities';

const phone = simulatedFacility('Links');

export function openUrl(url: string): Promise<void> {
  return phone.openURL(url);
}

export function canOpenUrl(url: string): Promise<boolean> {
  return phone.canOpenURL(url);
}
