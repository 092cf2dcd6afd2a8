import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { accounts } from './accounts/Accounts';

/** The users of a D1 lock or a sanitizer. */
export const deviceUsers = (
  world: World,
  serial: string,
  roleOf: (user: Account) => number,
): DeviceUser[] =>
  accounts(world)
    .findByDevice(serial)
    // The owner of the sample home has accounts in two countries, but is listed only once.
    .filter(
      ({ phoneNumber }, index, all) =>
        all.findIndex((other) => other.phoneNumber === phoneNumber) === index,
    )
    .map((user) => ({
      uid: user.userId,
      phoneNumber: user.phoneNumber,
      nickname: user.nickName,
      role: roleOf(user),
      userAvatar: user.avatarUrl,
    }));
