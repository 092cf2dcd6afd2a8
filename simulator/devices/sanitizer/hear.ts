import { BleConstant as ble } from '@orsel/sanitizer/logic/BleConstant';
import { u16 } from '../lock/fields';
import type { Commands } from './commands/Commands';
import { proof } from './commands/proof';
import { statusCommands } from './commands/status';
import { readFrame, writeFrame } from './frames';
import type { Sanitizer } from './Sanitizer';
import type { SanitizerLink } from './SanitizerLink';

const commands: Commands = { ...proof, ...statusCommands };

/** Before the phone has proved itself. */
const free: readonly number[] = [ble.CMD_GET_BIND_RANDOM_CODE, ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE];

const ANSWER_DELAY = 20;
const REFUSED = 4608;

/** A phone says something to the sanitizer, over whichever link. */
export function hear(sanitizer: Sanitizer, frame: Buffer, link: SanitizerLink) {
  const { world } = sanitizer;
  world.clock.after(ANSWER_DELAY, () => {
    try {
      const { command, content } = readFrame(frame);
      const work = commands[command];
      if (!work) {
        throw new Error(`there is no command ${command}`);
      }
      const isAllowed = link.isProven || free.includes(command);
      const answer = isAllowed ? work(sanitizer, content, link) : u16(REFUSED);
      link.send(writeFrame(command | 0x80, answer));
    } catch (failure) {
      const text = String(failure);
      world.events.add({ kind: 'trouble', title: 'The sanitizer does not understand', text });
    }
  });
}
