import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { lockUserView } from '@orsel/framework/lock/lockUserView';
import { setLanguage } from '@orsel/i18n/strings';

const robin: LockUserRow = {
  id: 1,
  userName: 'Robin',
  displayName: '',
  phoneNumber: '',
  currentUser: false,
  role: 0,
  userId: 0,
  portrait: 'robin.jpg',
  status: 0,
  operatingStatus: 0,
  operatorId: 0,
};
/** The cloud sends some numbers as strings. */
const asString = (number: number) => String(number) as unknown as number;
// The new name is 小美, as GBK bytes.
const renaming = { modNicknameStatus: 1, modNickname: 'D0A1C3C0' };

beforeEach(() => {
  setLanguage('en');
  Config.getInstance().setUserInfo({ userAvatar: 'me.jpg' } as UserInfo);
});
afterEach(clearCache);

test.each<[Partial<LockUserRow>, title: string, nameOnLock: string | undefined, state: string]>([
  [{}, 'Robin', undefined, 'active'],
  [{ status: 1, operatingStatus: asString(0) }, 'Robin', undefined, 'paused'],
  [{ status: 1, operatingStatus: asString(1) }, 'Robin', undefined, 'resuming'],
  [{ operatingStatus: 2 }, 'Robin', undefined, 'pausing'],
  [{ displayName: 'Rob' }, 'Rob', 'Robin', 'active'],
  [{ ...renaming, displayName: 'Rob', status: 1 }, '小美', 'Robin', 'renaming'],
  [{ ...renaming, currentUser: true }, 'Me', 'Robin', 'renaming'],
])('shows a user with %j as %s', (row, title, nameOnLock, state) => {
  const avatar = row.currentUser ? 'me.jpg' : 'robin.jpg';
  expect(lockUserView({ ...robin, ...row })).toEqual({ title, nameOnLock, avatar, state });
});
