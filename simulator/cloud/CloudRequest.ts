import { checkValueOf } from '../keys/checkValue';
import { ServiceError } from '../ServiceError';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { accounts } from './accounts/Accounts';
import type { Session } from './accounts/Sessions';

/** A validated request: `fields` matches the call's row in the app's call table. */
export class CloudRequest<Fields> {
  constructor(
    readonly world: World,
    readonly fields: Fields,
    private readonly optionalSession: Session | undefined,
  ) {}

  get session(): Session {
    if (!this.optionalSession) {
      throw new ServiceError('ERROR_HTTP_AUTH_EXPIRE', 'No user is signed in');
    }
    return this.optionalSession;
  }

  get account(): Account {
    return this.session.account;
  }

  findUserOrSelf(id: string | number): Account {
    return id === '' ? this.account : accounts(this.world).requireById(id);
  }

  /** Throws unless `chkval` is the checksum of the concatenated texts. */
  requireCheckValue(chkval: string, ...texts: readonly (string | number)[]) {
    if (chkval !== checkValueOf(this.world, texts.join(''))) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', "The check value doesn't match the request");
    }
  }
}
