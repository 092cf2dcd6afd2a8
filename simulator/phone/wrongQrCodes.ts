import type { Account } from '../cloud/accounts/Account';
import { buildBindingQrText } from '../devices/general/Binding';
import { getGeneralLock } from '../devices/general/generalLocks';
import { lockRegistry } from '../devices/lock/LockRegistry';
import { buildGeneralQrText } from '../sample/generalQrCode';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** Returns the text of a QR code for the signed-in user. Undefined if there is no code at the moment. */
export type GetQrText = (account: Account) => string | undefined;

const neighboursLock = perWorld((world) => {
  const generalLock = getGeneralLock(lockRegistry(world).findOrCreate('D3AA00000000BEEF', 'Z3R'));
  const { serial } = generalLock.lock;
  world.account('13700000007').addDevices(generalLock).deviceNames.set(serial, "The neighbour's");
  const bindingData = { code: '123456', key: '5e'.repeat(32), tid: '7d'.repeat(16) };
  return { serial, deviceId: generalLock.deviceId, ...bindingData };
});

/** Titles and texts of QR codes that the user could scan by mistake. None of them adds a device. */
export const wrongQrCodes = (world: World): [string, GetQrText][] => [
  ['A parcel', () => 'LP 00412 9876 5432 1'],
  ['A lamp of another make', () => 'MOVA$01$09$07$01$03$1.0$2.1.4$'],
  [
    // As if the user had typed their number on the neighbour's lock. Only the cloud rejects this code.
    "The neighbour's lock",
    (account) => buildGeneralQrText('Z3R', buildBindingQrText(account, neighboursLock(world))),
  ],
];
