import { BaseException } from './BaseException';

/** An operation of the local database or the key service failed. */
export class DAOException extends BaseException {
  override readonly name = 'DAOException';
}
