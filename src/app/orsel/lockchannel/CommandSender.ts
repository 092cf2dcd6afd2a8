import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { managementIdleTimer } from './managementIdleTimer';
import { PeripheralBleService } from './PeripheralBleService';

type Payload = ArrayLike<number>;

/**
 * Base of the controllers that send commands to the lock. A command succeeds when it is sent; the lock's
 * answer arrives as a `LockMessage` event.
 */
export abstract class CommandSender extends BaseController {
  protected readonly channel = PeripheralBleService.getInstance();

  /** Pass `payload` as a function if building it is asynchronous or can fail. */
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
