import { randomBytes } from 'node:crypto';
import { perWorld } from '../../world/perWorld';
import type { Account } from './Account';

export interface Session {
  readonly id: string;
  readonly account: Account;
  /** The phone that signed in. `registrationId` is its ID at the push service. */
  readonly deviceId: string;
  readonly registrationId: string;
}

/** An account can only be signed in on one phone at a time. */
export class Sessions {
  private readonly sessions = new Map<string, Session>();

  open(account: Account, deviceId: string, registrationId: string): Session {
    this.endAllOf(account);
    const id = randomBytes(16).toString('hex');
    const session = { id, account, deviceId, registrationId };
    this.sessions.set(id, session);
    return session;
  }

  find(id: string): Session | undefined {
    return this.sessions.get(id);
  }

  all(): Session[] {
    return [...this.sessions.values()];
  }

  end(session: Session) {
    this.sessions.delete(session.id);
  }

  endAllOf(account: Account) {
    for (const session of this.all()) {
      if (session.account === account) {
        this.end(session);
      }
    }
  }
}

export const sessions = perWorld(() => new Sessions());
