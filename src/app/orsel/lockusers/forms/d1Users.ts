import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import { locks } from '@orsel/foundation/constants/locks';

/** A user of a D1 lock. Nickname and avatar are missing right after the user was added. */
export type D1User = Pick<DeviceUser, 'uid' | 'phoneNumber' | 'role'> &
  Partial<Pick<DeviceUser, 'nickname' | 'userAvatar'>>;

const { MASTER, NORMAL } = locks.DEVICE_ROLE;

const basicRights = ['远程开锁', '生成临时开锁密码', '查看开锁记录'];

const rightsByRole: Readonly<Record<number, readonly string[] | undefined>> = {
  [MASTER]: ['添加新的远程访问用户', '删除已有远程访问用户', ...basicRights],
  [NORMAL]: basicRights,
};

export const rightsOf = (role: number): readonly string[] => rightsByRole[role] ?? [];

/** True for the lock's owner. */
export const isMaster = ({ role }: D1User) => role === MASTER;
