import type { LockUserKey } from '@orsel/cloud/api/responses/locks';
import { identity } from '@orsel/foundation/constants/identity';
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { LiveLockData } from '@orsel/framework/lock/LiveLockData';
import { isOperationPending, suspensionState } from '@orsel/framework/lock/suspensionState';
import type { ParamsOf } from '@orsel/framework/routes';
import { getSuspensionCommands } from '@orsel/generallock/getSuspensionCommands';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { Suspension } from '../suspend/Suspension';
import { keyName } from './keyLabels';
import { keyActions, keyTexts } from './keyTexts';

export class KeyDetailPageStore extends BasePageStore {
  readonly name = 'KeyDetailPageStore';
  readonly liveData: LiveLockData<LockUserKey>;
  readonly suspension: Suspension<LockUserKey>;

  constructor({ data: cachedValue, userInfo, lockInfo: card, title }: ParamsOf<'keyDetail'>) {
    super();
    // `tolvinLocks()` also loads the user details of General locks.
    const locks = tolvinLocks();
    this.liveData = new LiveLockData<LockUserKey>(this, {
      card,
      fetch: () =>
        mapOutcome(locks.getUserDetail(card, userInfo), ({ data }) => {
          const keys = [...(data?.mobiles ?? []), ...(data?.nfcs ?? [])];
          // If the key was deleted on the lock, the screen still shows the key's last state.
          return keys.find(({ sn }) => sn === cachedValue.sn) ?? this.liveData.value ?? cachedValue;
        }),
      isPending: isOperationPending,
      cachedValue,
    });
    this.suspension = new Suspension(this, {
      card,
      liveData: this.liveData,
      cloud: getSuspensionCommands(card).keys,
      idOf: ({ sn }) => sn,
      describe: (key) => `${keyName(key)}${keyActions[suspensionState(key)].label}`,
      texts: keyTexts(title),
      feature: identity.USER_ACTION.ACTION_KEY_FEATURE_KEY_MANAGE,
    });
  }

  override componentDidMount(): void {
    this.preventScreenCapture();
    this.liveData.refreshSilently();
  }
}
