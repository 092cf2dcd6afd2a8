import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import { locks } from '@orsel/foundation/constants/locks';

/** A user of a D1 lock. Who has just been added has neither name nor picture yet. */
export type D1User = Pick<DeviceUser, 'uid' | 'phoneNumber' | 'role'> &
  Partial<Pick<DeviceUser, 'nickname' | 'userAvatar'>>;

const { MASTER, NORMAL } = locks.DEVICE_ROLE;

/** What whoever gets a lock may do from afar. */
const usual = ['远程开锁', '生成临时开锁密码', '查看开锁记录'];

const rights: Readonly<Record<number, readonly string[] | undefined>> = {
  [MASTER]: ['添加新的远程访问用户', '删除已有远程访问用户', ...usual],
  [NORMAL]: usual,
};

export const rightsOf = (role: number): readonly string[] => rights[role] ?? [];

export const isMaster = ({ role }: D1User) => role === MASTER;
