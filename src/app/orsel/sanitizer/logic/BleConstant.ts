import { bleConnection } from './constants/bleConnection';
import { commands } from './constants/commands';
import { deviceStates } from './constants/deviceStates';
import { factoryCommands } from './constants/factoryCommands';
import { firmware } from './constants/firmware';
import { management } from './constants/management';

/**
 * All constants of the sanitizer protocol.
 *
 * The simulator imports them too, so this file must not import the platform layer.
 */
export const BleConstant = {
  ...commands,
  ...factoryCommands,
  ...firmware,
  ...management,
  ...bleConnection,
  ...deviceStates,
} as const;
