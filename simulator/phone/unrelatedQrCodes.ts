import type { Account } from '../cloud/accounts/Account';
import { bindingText } from '../devices/general/Binding';
import { generalLock } from '../devices/general/generalLocks';
import { locksAround } from '../devices/lock/LockRegistry';
import { generalCode } from '../sample/generalQrCode';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** The text of a code for whoever is signed in; nothing while there is none to see. */
export type CodeFor = (reader: Account) => string | undefined;

const neighboursLock = perWorld((world) => {
  const home = generalLock(locksAround(world).known('D3AA00000000BEEF', 'Z3R'));
  const { serial } = home.lock;
  world.account('13700000007').owns(home).deviceNames.set(serial, "The neighbour's");
  const numbers = { code: '123456', key: '5e'.repeat(32), tid: '7d'.repeat(16) };
  return { serial, deviceId: home.deviceId, ...numbers };
});

/** Codes that lie about in every home, by what a person takes them for. They add nothing to it. */
export const strayCodes = (world: World): [string, CodeFor][] => [
  ['A parcel', () => 'LP 00412 9876 5432 1'],
  ['A lamp of another make', () => 'MOVA$01$09$07$01$03$1.0$2.1.4$'],
  [
    "The neighbour's lock",
    (reader) => generalCode('Z3R', bindingText(reader, neighboursLock(world))),
  ],
];
