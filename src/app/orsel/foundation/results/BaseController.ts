import { locks } from '../constants/locks';
import type { BaseException } from '../errors/BaseException';
import { errorHandlerInstance } from '../errors/ErrorHandler';
import { AppEventBus } from '../events/AppEventBus';
import type { EventWithoutPayload } from '../events/EventPayloads';
import { Log_W } from '../log/Log';
import type { Operation } from './Outcome';

const instances = new Map<unknown, BaseController>();

/**
 * Base of the controllers, which do the app's business for its screens. An operation gives its
 * `Outcome`; a failure is told under the operation's `DomainType` id, in words for the user.
 */
export abstract class BaseController {
  /** The controller's one instance, made when it is first asked for. */
  static getInstance<Controller extends BaseController>(this: new () => Controller): Controller {
    // biome-ignore lint/complexity/noThisInStatic: it is the controller's class, not this one
    return getOrCreate(this);
  }

  /** The next `getInstance` starts afresh, with nothing kept from before. */
  static setInstanceNull(): void {
    // biome-ignore lint/complexity/noThisInStatic: as above
    const controller = instances.get(this);
    // biome-ignore lint/complexity/noThisInStatic: as above
    instances.delete(this);
    controller?.dispose();
  }

  /** For a controller that holds a timer, a link or a subscription: nobody uses it any more. */
  protected dispose(): void {}

  protected async run<Data>(type: number, work: () => Data | Promise<Data>): Operation<Data> {
    try {
      return { data: await work() };
    } catch (error) {
      Log_W('An operation failed, requestType -> ', type, error);
      return { failure: this.toFailure(type, error) };
    }
  }

  /**
   * The same for an order that changes what other screens show. They hear the `news` whoever still waits
   * for the outcome, and whatever that is: the cloud may have taken an order whose answer was lost.
   */
  protected async runAndEmit<Data>(
    type: number,
    event: EventWithoutPayload,
    work: () => Data | Promise<Data>,
  ): Operation<Data> {
    const outcome = await this.run(type, work);
    AppEventBus.emit(event);
    return outcome;
  }

  /** For controllers whose work fails in ways of its own. */
  protected toFailure(type: number, fault: unknown): BaseException {
    return errorHandlerInstance._handleError(type, fault);
  }

  /** Asks the key service to let another user's key work on a device. */
  protected buildLicenseRequest(
    authKeyLabel: string,
    toUserKeyLabel: string,
    role: number = locks.DEVICE_ROLE.MASTER,
  ): string {
    const { MANAGER, NORMAL } = locks.DEVICE_ROLE;
    return JSON.stringify({
      id: 1,
      authKeyLabel,
      parentLicToken: '',
      option: role === MANAGER || role === NORMAL ? role : 0,
      toUserKeyLabel,
      flag: 0,
      limitStartTime: 0,
      limitEndTime: 0,
      limitSpanTime: 0,
      limitCounter: 0,
      limitOtherPloy: 31,
    });
  }
}

function getOrCreate<Controller extends BaseController>(type: new () => Controller): Controller {
  const known = instances.get(type);
  if (known instanceof type) {
    return known;
  }
  const fresh = new type();
  instances.set(type, fresh);
  return fresh;
}
