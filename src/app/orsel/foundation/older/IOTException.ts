import { BaseException } from '../errors/BaseException';

/** An operation of the MQTT connection failed. */
export class IOTException extends BaseException {
  override readonly name = 'IOTException';
}
