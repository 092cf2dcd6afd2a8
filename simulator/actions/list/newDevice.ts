import { allGeneralLocks, ifGeneral } from '../../devices/general/generalLocks';
import { locksAround } from '../../devices/lock/LocksAround';
import { scanner } from '../../phone/Scanner';
import { type LockModel, lockModels } from '../../sample/lockModels';
import type { World } from '../../world/World';
import { action, actionOn } from '../Action';
import { showCode } from '../showCode';

const group = 'A new device';

/** How the locks are added that need nobody inside the home. */
const isForNewcomers = ({ road }: LockModel) => /Ble$|SoftAP$|^General/.test(road);
const models = lockModels.filter(isForNewcomers).map(({ model }) => [model, model]);

function unpack(world: World, model: string) {
  const tell = (title: string, text?: string) => world.events.add({ kind: 'world', title, text });
  if (lockModels.some((about) => about.model === model && about.interface === 'D1')) {
    const lock = world.d1Lock();
    locksAround(world).atHand = lock;
    tell(`The new lock opens its network ${lock.accessPoint}`, 'Join it with "Join a network".');
    return { serial: lock.serial, accessPoint: lock.accessPoint };
  }
  const lock = world.lock({ model, isNew: true });
  const { binding } = ifGeneral(lock) ?? {};
  if (binding) {
    return { serial: lock.serial, code: showCode(lock, (who) => binding.codeFor(who)) };
  }
  tell(`You stand at a new ${model} lock`, 'It has no management password yet.');
  return { serial: lock.serial };
}

export const newDeviceActions = [
  action({
    name: 'unpackLock',
    title: 'New lock',
    group,
    fields: { model: { value: 'Z3R', choices: Object.fromEntries(models) } },
    run: (world, { model }) => unpack(world, model),
  }),

  actionOn((world) => allGeneralLocks(world).findLast(({ binding }) => binding)?.binding, {
    name: 'typeBindingCode',
    title: 'Type the code at the lock',
    group,
    run: (binding) => binding.typeCode(),
  }),

  action({
    name: 'joinNetwork',
    title: 'Join a network',
    group,
    fields: {
      name: {
        label: 'Name',
        value: ({ wifi }) => (wifi.devices[0] ?? wifi.joined).ssid,
        choices: ({ wifi }) => Object.fromEntries(wifi.all.map(({ ssid }) => [ssid, ssid])),
      },
      password: { label: 'Password', value: '' },
    },
    run(world, { name, password }) {
      const joined = world.wifi.join(name, password);
      const title = joined ? `The phone has joined ${name}` : `${name} does not let the phone in`;
      world.events.add({ kind: 'world', title });
      return joined;
    },
  }),

  action({
    name: 'holdCode',
    title: 'QR code',
    group,
    fields: { code: { value: '' } },
    run: (world, { code }) => scanner(world).hold(code),
  }),

  actionOn((world) => (scanner(world).isOpen ? scanner(world) : undefined), {
    name: 'leaveScanner',
    title: 'Leave the scanner',
    group,
    run: (open) => open.leave(),
  }),
];
