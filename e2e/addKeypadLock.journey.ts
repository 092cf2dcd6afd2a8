import { settings } from '@orsel/foundation/settings';
import { waitUntil } from '@orsel/testing/waitUntil';
import type { Lock } from '@simulator/devices/lock/Lock';
import { android, ios } from '@simulator/phone/phoneModels';
import { chooseModel } from './support/chooseModel';
import { setUpJourney } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = setUpJourney();

const button = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last();
const press = (name: string | RegExp) => button(name).click();
const waitForText = (text: string | RegExp) => journey.page.getByText(text).last().waitFor();

async function verifyPassword(password: string) {
  await waitForText('Verify Password');
  for (const digit of password) {
    await press(digit);
  }
}

/** Signs in a new user near a new lock, and chooses the lock's model. */
async function startWithNewLock(model: string): Promise<Lock> {
  await startSignedIn(journey);
  // Closes the profile, which the app opens for users without a nickname.
  await press('OK');
  const lock = journey.world.lock({ model, isNew: true });
  await chooseModel(journey, `Tolvin ${model}`);
  return lock;
}

/** Enters the factory password, which adds the lock to the account. */
async function takeOwnership() {
  await verifyPassword(settings.initialAdminPassword);
  await press('确定');
  await waitForText('门锁添加成功');
}

/** Declines to add more keys. The app then asks for a new password before the user can leave the setup. */
async function replaceFactoryPassword(lock: Lock) {
  await press('取消');
  await press('立即设置');
  // The app requires the new password twice.
  for (const digit of '704815704815') {
    await press(digit);
  }
  await press('确定');
  expect(lock.adminPassword).toBe('704815');
  // The app offers to add more keys again. Declining now ends the setup.
  await press('取消');
}

const findCard = ({ model, serial }: Lock) =>
  button(new RegExp(`^${model} ${serial.slice(-4)}, Online`));

async function openDoor(lock: Lock) {
  await findCard(lock).click();
  await press('蓝牙开锁');
  await waitForText('Unlock successful');
  expect(lock.isOpen).toBe(true);
}

test('adds a new lock over Bluetooth and unlocks it', async () => {
  const lock = await startWithNewLock('Z6R');
  await takeOwnership();
  await replaceFactoryPassword(lock);
  await openDoor(lock);
});

test('adds a new lock over its hotspot, even if the connection breaks', async () => {
  const { world } = journey;
  world.phone.properties = android;
  const homeNetwork = world.wifi.joined;
  const lock = await startWithNewLock('H6R');
  await press('Add Lock');
  await press(/连接/);
  await press('继续');
  await waitForText('Verify Password');
  // `true` simulates a connection error.
  lock.closeConnection(true);
  await waitUntil(() => lock.isConnected);
  await takeOwnership();
  await replaceFactoryPassword(lock);
  await findCard(lock).waitFor();
  expect(world.wifi.joined).toBe(homeNetwork);
});

test('adds a new lock to the account when the iPhone is back on the home network', async () => {
  const { world } = journey;
  const { phone, wifi } = world;
  phone.properties = ios;
  const joinInSystemSettings = (...network: Parameters<typeof wifi.join>) => {
    phone.appState = 'background';
    wifi.join(...network);
    phone.appState = 'active';
  };
  const lock = await startWithNewLock('H6R');
  await press('Add Lock');
  await waitForText('Go to Wi-Fi page');
  joinInSystemSettings(wifi.deviceNetworks[0]?.ssid ?? '', '');
  await takeOwnership();
  await waitForText('请在手机设置中连回家里的 Wi-Fi');
  await replaceFactoryPassword(lock);
  // The home screen can't load the devices, because the iPhone is still on the lock's hotspot.
  await waitForText('Data retrieval failed, please try again later');
  joinInSystemSettings('Maple Street 12', 'maple-12');
  await findCard(lock).waitFor();
});

test('adds a new lock to the account when the phone is online again', async () => {
  const { world } = journey;
  const lock = await startWithNewLock('Z6R');
  await waitForText('Verify Password');
  world.phone.online = false;
  await takeOwnership();
  await waitForText('手机联网后，门锁会出现在您的账号中。');
  await replaceFactoryPassword(lock);
  world.phone.online = true;
  await world.events.next('call', ({ title }) => title.startsWith('BOND_SUBMIT_LOCK_INFO'));
  await openDoor(lock);
});
