import { BaseException } from './BaseException';

/** The local database or the key service failed. */
export class DAOException extends BaseException {
  override readonly name = 'DAOException';
}
