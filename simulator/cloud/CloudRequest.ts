import { checkValue } from '../keys/checkValue';
import { ServiceError } from '../ServiceError';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { accounts } from './accounts/Accounts';
import type { Session } from './accounts/Sessions';

/** A call that has arrived in good order: its fields are those that its row asks for. */
export class CloudRequest<Fields> {
  constructor(
    readonly world: World,
    readonly fields: Fields,
    private readonly signedIn: Session | undefined,
  ) {}

  get session(): Session {
    if (!this.signedIn) {
      throw new ServiceError('ERROR_HTTP_AUTH_EXPIRE', 'Nobody is signed in');
    }
    return this.signedIn;
  }

  get account(): Account {
    return this.session.account;
  }

  /** The user with this id; without one, whoever asks. */
  findUserOrSelf(id: string | number): Account {
    return id === '' ? this.account : accounts(this.world).requireById(id);
  }

  /** Refuses unless `chkval` covers these texts, written one after the other. */
  requireCheckValue(chkval: string, ...texts: readonly (string | number)[]) {
    if (chkval !== checkValue(this.world, texts.join(''))) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The check value does not fit the request');
    }
  }
}
