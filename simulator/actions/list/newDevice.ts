import { settings } from '@orsel/foundation/settings';
import { D1Lock } from '../../devices/d1/D1Lock';
import { allGeneralLocks, asGeneralLock, getGeneralLock } from '../../devices/general/generalLocks';
import { PairingPeripheral } from '../../devices/general/PairingPeripheral';
import { lockRegistry } from '../../devices/lock/LockRegistry';
import { setClock } from '../../devices/lock/setClock';
import { buildSmsBindingUrl } from '../../devices/lock/smsBinding';
import { addNewSanitizer, getQrCodes } from '../../devices/sanitizer/newSanitizer';
import { bleCentral } from '../../phone/BleCentral';
import { scanner } from '../../phone/Scanner';
import { buildGeneralQrText } from '../../sample/generalQrCode';
import { lockModels } from '../../sample/lockModels';
import type { World } from '../../world/World';
import { action, actionOn } from '../Action';
import { showQrCode } from '../showQrCode';

const group = 'New device';

type SanitizerCode = keyof ReturnType<typeof getQrCodes>;

const modelEntries = lockModels.map(({ model }) => [model, model]);

function currentD1Lock(world: World): D1Lock | undefined {
  const { current } = lockRegistry(world);
  return current instanceof D1Lock ? current : undefined;
}

function addNewLock(world: World, model: string) {
  const report = (title: string, text?: string) => world.events.add({ kind: 'world', title, text });
  const lockModel = lockModels.find((entry) => entry.model === model);
  if (lockModel?.family === 'D1') {
    const lock = world.d1Lock();
    lockRegistry(world).current = lock;
    report(
      `The new lock opens its network ${lock.hotspotName}`,
      'Connect with "Connect to Wi-Fi".',
    );
    return { serial: lock.serial, accessPoint: lock.hotspotName };
  }
  const lock = world.lock({ model, isNew: true });
  const generalLock = asGeneralLock(lock);
  if (generalLock) {
    // The app doesn't set the clock of General locks, but their temporary passwords depend on it.
    setClock(lock);
    showQrCode(lock, 'The new', (account) => {
      const text = generalLock.binding?.getQrText(account);
      return text && buildGeneralQrText(model, text);
    });
    return { serial: lock.serial };
  }
  const password = settings.initialAdminPassword;
  if (lockModel?.addMethod === 'TLScanQR' || lockModel?.addMethod === 'TLScreenBle') {
    // These locks are set up on their own keypad, before a phone is added.
    lock.adminPassword = password;
    setClock(lock);
  }
  if (lockModel?.addMethod === 'TLScanQR') {
    showQrCode(lock, 'The new', (account) => buildSmsBindingUrl(lock, account));
    report(`The management password of the new ${model} lock is ${password}`);
  } else {
    report(`New ${model} lock`, `Management password: ${password}`);
  }
  return { serial: lock.serial };
}

export const newDeviceActions = [
  action({
    name: 'unpackLock',
    title: 'New lock',
    group,
    fields: { model: { value: 'Z3R', choices: Object.fromEntries(modelEntries) } },
    run: (world, { model }) => addNewLock(world, model),
  }),

  action({
    name: 'unpackPairingLock',
    title: 'New lock for Bluetooth pairing',
    group,
    run(world) {
      const lock = world.lock({ model: 'H1R', isNew: true });
      setClock(lock);
      const peripheral = new PairingPeripheral(getGeneralLock(lock));
      bleCentral(world).add(peripheral);
      scanner(world).addCode('The back of the new H1R lock', () =>
        peripheral.isAdvertising ? peripheral.qrText : undefined,
      );
      world.events.add({ kind: 'world', title: 'A new H1R lock is ready for Bluetooth pairing' });
      return { name: peripheral.name, code: peripheral.qrText };
    },
  }),

  actionOn((world) => bleCentral(world).connectedPeripheral && bleCentral(world), {
    name: 'losePeripheral',
    title: 'Move out of range of the new lock',
    group,
    run: (central) => central.dropConnection(),
  }),

  actionOn(currentD1Lock, {
    name: 'openLockNetwork',
    title: 'Start network setup at the lock',
    group,
    run(lock) {
      lock.openHotspot();
      const title = `The lock opens its network ${lock.hotspotName}`;
      lock.world.events.add({ kind: 'world', title, text: 'Connect with "Connect to Wi-Fi".' });
    },
  }),

  actionOn((world) => allGeneralLocks(world).findLast(({ binding }) => binding)?.binding, {
    name: 'typeBindingCode',
    title: 'Enter the code at the lock',
    group,
    run: (binding) => binding.enterCode(),
  }),

  action({
    name: 'unpackSanitizer',
    title: 'New sanitizer',
    group,
    fields: {
      code: {
        value: 'own',
        choices: {
          own: 'With its own QR code',
          general: 'With the QR code of its model',
          barCode: 'With a barcode',
          none: 'Without a screen',
        },
      },
    },
    run(world, { code }) {
      const sanitizer = addNewSanitizer(world, code === 'none' ? 'R-M2' : 'R-M3');
      const text = code === 'none' ? undefined : getQrCodes(sanitizer)[code as SanitizerCode];
      if (text) {
        scanner(world).addCode('The new sanitizer', () => text);
      }
      world.events.add({ kind: 'world', title: 'A new sanitizer is ready to be added' });
      return { serial: sanitizer.serial, code: text };
    },
  }),

  action({
    name: 'joinNetwork',
    title: 'Connect to Wi-Fi',
    group,
    fields: {
      name: {
        label: 'Name',
        value: ({ wifi }) => (wifi.deviceNetworks[0] ?? wifi.joined).ssid,
        choices: ({ wifi }) => Object.fromEntries(wifi.all.map(({ ssid }) => [ssid, ssid])),
      },
      password: { label: 'Password', value: '' },
    },
    run(world, { name, password }) {
      const joined = world.wifi.join(name, password);
      const title = joined
        ? `The phone is connected to ${name}`
        : `The phone could not connect to ${name}`;
      world.events.add({ kind: 'world', title });
      return joined;
    },
  }),

  // The next two actions have no group, because the panel shows them on the phone's scanner.

  action({
    name: 'holdCode',
    title: 'Scan a QR code',
    fields: { code: { value: '' } },
    run: (world, { code }) => scanner(world).scan(code),
  }),

  action({
    name: 'leaveScanner',
    title: 'Close the scanner',
    run: (world) => scanner(world).leave(),
  }),
];
