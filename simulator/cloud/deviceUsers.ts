import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { accounts } from './accounts/Accounts';

/** Everybody who may use a device, as the back end of D1 locks and sanitizers lists them. */
export const deviceUsers = (
  world: World,
  serial: string,
  roleOf: (user: Account) => number,
): DeviceUser[] =>
  accounts(world)
    .findByDevice(serial)
    // The owner of the sample's home has an account in two countries.
    .filter(
      ({ phoneNumber }, index, all) =>
        all.findIndex((one) => one.phoneNumber === phoneNumber) === index,
    )
    .map((user) => ({
      uid: user.userId,
      phoneNumber: user.phoneNumber,
      nickname: user.nickName,
      role: roleOf(user),
      userAvatar: user.avatarUrl,
    }));
