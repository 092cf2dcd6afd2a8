import type { LockUserKey } from '@orsel/cloud/api/responses/locks';
import { identity } from '@orsel/foundation/constants/identity';
import { given } from '@orsel/foundation/results/mapOutcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { LockReading } from '@orsel/framework/lock/LiveLockData';
import { isOnItsWay, operationState } from '@orsel/framework/lock/operationState';
import type { ParamsOf } from '@orsel/framework/routes';
import { suspensionsOf } from '@orsel/generallock/suspensionsOf';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { Suspension } from '../suspend/Suspension';
import { nameOfKey } from './keyLabels';
import { keyActions, keyTexts } from './keyTexts';

export class KeyDetailPageStore extends BasePageStore {
  readonly name = 'KeyDetailPageStore';
  readonly reading: LockReading<LockUserKey>;
  readonly suspension: Suspension<LockUserKey>;

  constructor({ data: known, userInfo, lockInfo: card, title }: ParamsOf<'keyDetail'>) {
    super();
    const locks = tolvinLocks();
    this.reading = new LockReading<LockUserKey>(this, {
      card,
      ask: () =>
        given(locks.getUserDetail(card, userInfo), ({ data }) => {
          const keys = [...(data?.mobiles ?? []), ...(data?.nfcs ?? [])];
          // One that has been deleted at the lock stays on show as it was.
          return keys.find(({ sn }) => sn === known.sn) ?? this.reading.value ?? known;
        }),
      isAwaited: isOnItsWay,
      known,
    });
    this.suspension = new Suspension(this, {
      card,
      reading: this.reading,
      cloud: suspensionsOf(card).keys,
      subjectOf: ({ sn }) => sn,
      describe: (key) => `${nameOfKey(key)}${keyActions[operationState(key)].label}`,
      texts: keyTexts(title),
      feature: identity.USER_ACTION.ACTION_KEY_FEATURE_KEY_MANAGE,
    });
  }

  override componentDidMount(): void {
    this.forbidCapture();
    this.reading.renew();
  }
}
