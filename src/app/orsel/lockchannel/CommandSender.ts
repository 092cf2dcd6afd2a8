import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { managementIdleTimer } from './managementIdleTimer';
import { PeripheralBleService } from './PeripheralBleService';

type Payload = ArrayLike<number>;

/**
 * Base of all that sends commands to the lock. A success says only that the command is on its way:
 * the lock's answer comes to everybody as a `LockMessage`.
 */
export abstract class CommandSender extends BaseController {
  protected readonly channel = PeripheralBleService.getInstance();

  /** A payload that takes some work, and may fail, is given as the function that makes it. */
  protected send(
    command: number,
    payload: Payload | (() => Payload | Promise<Payload>) = [],
  ): Operation<void> {
    return this.run(DomainType.SEND_MESSAGE_TO_LOCK, async () => {
      const bytes = typeof payload === 'function' ? await payload() : payload;
      await this.channel.sendMessage(command, bytes);
      managementIdleTimer.restart();
    });
  }
}
