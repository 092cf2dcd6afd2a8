import type { Account } from '../cloud/accounts/Account';
import { buildBindingQrText } from '../devices/general/Binding';
import { getGeneralLock } from '../devices/general/generalLocks';
import { lockRegistry } from '../devices/lock/LockRegistry';
import { buildGeneralQrText } from '../sample/generalQrCode';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** The text of a code for whoever is signed in; nothing while there is none to see. */
export type GetQrText = (reader: Account) => string | undefined;

const neighboursLock = perWorld((world) => {
  const generalLock = getGeneralLock(lockRegistry(world).findOrCreate('D3AA00000000BEEF', 'Z3R'));
  const { serial } = generalLock.lock;
  world.account('13700000007').addDevices(generalLock).deviceNames.set(serial, "The neighbour's");
  const numbers = { code: '123456', key: '5e'.repeat(32), tid: '7d'.repeat(16) };
  return { serial, deviceId: generalLock.deviceId, ...numbers };
});

/** Codes that lie about in every home, by what a person takes them for. They add nothing to it. */
export const unrelatedQrCodes = (world: World): [string, GetQrText][] => [
  ['A parcel', () => 'LP 00412 9876 5432 1'],
  ['A lamp of another make', () => 'MOVA$01$09$07$01$03$1.0$2.1.4$'],
  [
    "The neighbour's lock",
    (reader) => buildGeneralQrText('Z3R', buildBindingQrText(reader, neighboursLock(world))),
  ],
];
