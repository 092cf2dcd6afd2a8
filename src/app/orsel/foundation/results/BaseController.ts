import { CONSTANT } from '../constants/CONSTANT';
import { errorHandlerInstance } from '../errors/ErrorHandler';
import { AppEventBus } from '../events/AppEventBus';
import { Log_W } from '../log/Log';
import { logFault } from '../log/logFault';
import { BaseResponse } from './BaseResponse';
import type { Receiver } from './Receiver';

interface ReportOptions {
  /** Goes back with a failure, in place of the data that came with it. */
  dataOnFailure?: unknown;
}

const instances = new Map<unknown, BaseController>();

/**
 * Base of the controllers, which do the app's business for its screens. An operation never returns
 * its outcome: it reports it, under its `DomainType` id, to the receiver that the caller names.
 */
export abstract class BaseController {
  /** The controller's one instance, made when it is first asked for. */
  static getInstance<Controller extends BaseController>(this: new () => Controller): Controller {
    // biome-ignore lint/complexity/noThisInStatic: it is the controller's class, not this one
    return instanceOf(this);
  }

  /** The next `getInstance` starts afresh, with nothing kept from before. */
  static setInstanceNull(): void {
    // biome-ignore lint/complexity/noThisInStatic: as above
    const controller = instances.get(this);
    // biome-ignore lint/complexity/noThisInStatic: as above
    instances.delete(this);
    controller?.dropped();
  }

  /** For a controller that holds a timer, a link or a subscription: nobody uses it any more. */
  protected dropped(): void {}

  /**
   * Runs an operation and reports how it ended: once, whatever happens, and never before the caller
   * has gone on. The promise never fails; it ends when the receiver has been told.
   */
  protected async report(
    type: number,
    to: Receiver,
    work: () => unknown,
    { dataOnFailure }: ReportOptions = {},
  ): Promise<void> {
    let data: unknown;
    try {
      data = await work();
    } catch (failure) {
      this.fail(type, failure, to, dataOnFailure);
      return;
    }
    this.finish(type, data, to);
  }

  /** For operations that report more than once, or under another id than their own. */
  protected finish(type: number, data: unknown, to: Receiver): void {
    if (!to) {
      return;
    }
    const response = new BaseResponse(type, data);
    if ('onFinish' in to) {
      tell(() => to.onFinish(response), type);
    } else {
      AppEventBus.emit(to[0], response);
    }
  }

  /** Like `finish`. `failure` is whatever was thrown, or nothing for a plain refusal. */
  protected fail(type: number, failure: unknown, to: Receiver, data?: unknown): void {
    Log_W('An operation failed, requestType -> ', type, failure);
    if (!to) {
      return;
    }
    const exception = errorHandlerInstance._handleError(type, failure);
    if (data !== undefined) {
      exception.setData(data);
    }
    if ('onError' in to) {
      tell(() => to.onError(exception), type);
    } else {
      AppEventBus.emit(to[1], exception);
    }
  }

  /** Asks the key service to let another user's key work on a device. */
  protected buildLicenseRequest(
    authKeyLabel: string,
    toUserKeyLabel: string,
    role: number = CONSTANT.DEVICE_ROLE.MASTER,
  ): string {
    const { MANAGER, NORMAL } = CONSTANT.DEVICE_ROLE;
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

function instanceOf<Controller extends BaseController>(type: new () => Controller): Controller {
  const known = instances.get(type);
  if (known instanceof type) {
    return known;
  }
  const fresh = new type();
  instances.set(type, fresh);
  return fresh;
}

/** A fault in the store is the store's: taken for the operation's, it would be reported as well. */
function tell(store: () => void, type: number): void {
  try {
    store();
  } catch (fault) {
    logFault(`The store failed on the result of ${type}`, fault);
  }
}
