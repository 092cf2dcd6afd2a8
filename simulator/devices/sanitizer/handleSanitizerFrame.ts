import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { SanitizerReturnCode } from '@orsel/sanitizer/logic/SanitizerReturnCode';
import { pace } from '../../world/Pace';
import { u16 } from '../lock/fields';
import { authentication } from './commands/authentication';
import { binding } from './commands/binding';
import type { SanitizerCommands } from './commands/Commands';
import { firmware } from './commands/firmware';
import { network } from './commands/network';
import { schedules } from './commands/schedules';
import { status } from './commands/status';
import { switches } from './commands/switches';
import { decodeFrame, encodeFrame } from './frames';
import type { Sanitizer } from './Sanitizer';
import type { SanitizerLink } from './SanitizerLink';

const commands: SanitizerCommands = {
  ...authentication,
  ...binding,
  ...status,
  ...switches,
  ...schedules,
  ...network,
  ...firmware,
};

const allowedBeforeAuthentication = new Set(
  Object.keys(authentication).concat(String(ble.CMD_GET_AUTH_INFO)).map(Number),
);
/** Some of these handlers check the power themselves and return `POWERED_OFF`. */
const allowedWhileOff = new Set([
  ...allowedBeforeAuthentication,
  ...Object.keys(status).map(Number),
  ble.CMD_SEND_FIRMWARE_UPDATE,
]);
const allowedWhileUpgrading = new Set(Object.keys(firmware).map(Number));

const REJECTED = 4608;

/** Handles a command that a phone sends over Bluetooth or through the cloud. */
export function handleSanitizerFrame(sanitizer: Sanitizer, frame: Buffer, link: SanitizerLink) {
  const { world } = sanitizer;
  const {
    silent,
    delay = pace(world).timeFor('device'),
    commandsUntilDisconnect,
  } = sanitizer.faults;
  if (commandsUntilDisconnect !== undefined) {
    sanitizer.faults =
      commandsUntilDisconnect > 0 ? { commandsUntilDisconnect: commandsUntilDisconnect - 1 } : {};
  }
  if (commandsUntilDisconnect === 0) {
    link.close();
    return;
  }
  if (silent) {
    return;
  }
  sanitizer.queue.enqueue(delay, () => {
    try {
      const { command, content } = decodeFrame(frame);
      const handler = commands[command];
      if (!handler) {
        throw new Error(`unknown command ${command}`);
      }
      const errorCode = findErrorCode(sanitizer, command, link);
      const answer = errorCode ? u16(errorCode) : handler(sanitizer, content, link);
      // The code of an answer is the command code plus 0x80.
      link.send(encodeFrame(command | 0x80, answer));
    } catch (error) {
      const text = String(error);
      world.events.add({ kind: 'trouble', title: 'Unexpected command to the sanitizer', text });
    }
  });
}

function findErrorCode(sanitizer: Sanitizer, command: number, { isAuthenticated }: SanitizerLink) {
  if (sanitizer.isUpgrading) {
    return allowedWhileUpgrading.has(command) ? undefined : REJECTED;
  }
  if (sanitizer.faults.refusesNextCommand) {
    // This fault is never combined with others.
    sanitizer.faults = {};
    return REJECTED;
  }
  if (!isAuthenticated && !allowedBeforeAuthentication.has(command)) {
    return REJECTED;
  }
  return sanitizer.isOn || allowedWhileOff.has(command)
    ? undefined
    : SanitizerReturnCode.POWERED_OFF;
}
