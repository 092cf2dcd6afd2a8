import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { SanitizerReturnCode } from '@orsel/sanitizer/logic/SanitizerReturnCode';
import { pace } from '../../world/Pace';
import { u16 } from '../lock/fields';
import { proof } from './commands/authentication';
import { binding } from './commands/binding';
import type { Commands } from './commands/Commands';
import { firmware } from './commands/firmware';
import { network } from './commands/network';
import { routine } from './commands/schedules';
import { status } from './commands/status';
import { switches } from './commands/switches';
import { readFrame, writeFrame } from './frames';
import type { Sanitizer } from './Sanitizer';
import type { SanitizerLink } from './SanitizerLink';

const commands: Commands = {
  ...{ ...proof, ...binding, ...status, ...switches },
  ...{ ...routine, ...network, ...firmware },
};

/** Before the phone has proved itself. */
const free = new Set(Object.keys(proof).concat(String(ble.CMD_GET_AUTH_INFO)).map(Number));
/** While it is off, and while it waits for firmware. */
const whileOff = new Set([
  ...free,
  ...Object.keys(status).map(Number),
  ble.CMD_SEND_FIRMWARE_UPDATE,
]);
const whileUpgrading = new Set(Object.keys(firmware).map(Number));

const REFUSED = 4608;

/** A phone says something to the sanitizer, over whichever link. */
export function hear(sanitizer: Sanitizer, frame: Buffer, link: SanitizerLink) {
  const { world } = sanitizer;
  const { silent, delay = pace(world).timeFor('device'), breaksAt } = sanitizer.tricks;
  if (breaksAt !== undefined) {
    sanitizer.tricks = breaksAt > 0 ? { breaksAt: breaksAt - 1 } : {};
  }
  if (breaksAt === 0) {
    link.close();
    return;
  }
  if (silent) {
    return;
  }
  sanitizer.turns.take(delay, () => {
    try {
      const { command, content } = readFrame(frame);
      const work = commands[command];
      if (!work) {
        throw new Error(`there is no command ${command}`);
      }
      const refusal = refusalOf(sanitizer, command, link);
      const answer = refusal ? u16(refusal) : work(sanitizer, content, link);
      link.send(writeFrame(command | 0x80, answer));
    } catch (failure) {
      const text = String(failure);
      world.events.add({ kind: 'trouble', title: 'The sanitizer does not understand', text });
    }
  });
}

function refusalOf(sanitizer: Sanitizer, command: number, { isProven }: SanitizerLink) {
  if (sanitizer.isUpgrading) {
    return whileUpgrading.has(command) ? undefined : REFUSED;
  }
  if (sanitizer.tricks.refuses || !(isProven || free.has(command))) {
    sanitizer.tricks = {};
    return REFUSED;
  }
  return sanitizer.isOn || whileOff.has(command) ? undefined : SanitizerReturnCode.POWERED_OFF;
}
