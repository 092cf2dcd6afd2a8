import { commands } from './constants/commands';
import { deviceStates } from './constants/deviceStates';
import { factoryCommands } from './constants/factoryCommands';
import { firmware } from './constants/firmware';
import { links } from './constants/links';
import { management } from './constants/management';

/**
 * The vocabulary of sanitizers: what the app and the device say to each other in numbers.
 *
 * Read by the simulated world too, so nothing here may import the platform layer.
 */
export const BleConstant = {
  ...commands,
  ...factoryCommands,
  ...firmware,
  ...management,
  ...links,
  ...deviceStates,
} as const;
