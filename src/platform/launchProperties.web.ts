import type { LaunchProperties } from './launchProperties.types';
import { simulatedPhone } from './simulated/phone';

export function launchProperties(): LaunchProperties {
  return simulatedPhone().launchProperties;
}
