import { locks } from '../constants/locks';
import type { BaseException } from '../errors/BaseException';
import { errorHandlerInstance } from '../errors/ErrorHandler';
import { AppEventBus } from '../events/AppEventBus';
import type { EventWithoutPayload } from '../events/EventPayloads';
import { Log_W } from '../log/Log';
import type { Operation } from './Outcome';

const instances = new Map<unknown, BaseController>();

/**
 * Base class of the controllers, which run the app's operations for its screens. Each operation resolves with
 * an `Outcome`. A failure has the `DomainType` of the operation and a message for the user.
 */
export abstract class BaseController {
  static getInstance<Controller extends BaseController>(this: new () => Controller): Controller {
    // biome-ignore lint/complexity/noThisInStatic: `this` is the subclass
    return getOrCreate(this);
  }

  /** Disposes of the instance. The next `getInstance` creates a new one. */
  static setInstanceNull(): void {
    // biome-ignore lint/complexity/noThisInStatic: as above
    const controller = instances.get(this);
    // biome-ignore lint/complexity/noThisInStatic: as above
    instances.delete(this);
    controller?.dispose();
  }

  /** Called when the instance is dropped. Override it to stop timers, connections and subscriptions. */
  protected dispose(): void {}

  /** Runs an operation. `requestType` is the operation's ID, a `DomainType`. */
  protected async run<Data>(
    requestType: number,
    work: () => Data | Promise<Data>,
  ): Operation<Data> {
    try {
      return { data: await work() };
    } catch (error) {
      Log_W('An operation failed, requestType -> ', requestType, error);
      return { failure: this.toFailure(requestType, error) };
    }
  }

  /**
   * Like `run`, for changes that affect other screens. Emits the event even after a failure, because a change
   * may have succeeded although its response was lost.
   */
  protected async runAndEmit<Data>(
    requestType: number,
    event: EventWithoutPayload,
    work: () => Data | Promise<Data>,
  ): Operation<Data> {
    const outcome = await this.run(requestType, work);
    AppEventBus.emit(event);
    return outcome;
  }

  /** Converts an error for the caller. Controllers with their own kinds of errors override this. */
  protected toFailure(requestType: number, error: unknown): BaseException {
    return errorHandlerInstance._handleError(requestType, error);
  }

  /**
   * Creates the argument of `QEVManager.issueAuthKeyLicense`. The license lets the user with the key
   * `toUserKeyLabel` use the device with the key `authKeyLabel`.
   */
  protected buildLicenseRequest(
    authKeyLabel: string,
    toUserKeyLabel: string,
    role: number = locks.DEVICE_ROLE.MASTER,
  ): string {
    const { MANAGER, NORMAL } = locks.DEVICE_ROLE;
    // Apart from the arguments, all values are constants that the key service expects.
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

function getOrCreate<Controller extends BaseController>(
  controllerClass: new () => Controller,
): Controller {
  const existing = instances.get(controllerClass);
  if (existing instanceof controllerClass) {
    return existing;
  }
  const created = new controllerClass();
  instances.set(controllerClass, created);
  return created;
}
