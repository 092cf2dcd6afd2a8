import { settings } from '@orsel/foundation/settings';
import { waitUntil } from '@orsel/testing/waitUntil';
import type { Lock } from '@simulator/devices/lock/Lock';
import { android, ios } from '@simulator/phone/phoneModels';
import { chooseModel } from './support/chooseModel';
import { journeys } from './support/journey';
import { startSignedIn } from './support/startSignedIn';

const journey = journeys();

const button = (name: string | RegExp) =>
  journey.page.getByRole('button', { name, exact: true }).last();
const press = (name: string | RegExp) => button(name).click();
const shows = (text: string | RegExp) => journey.page.getByText(text).last().waitFor();

async function type(password: string) {
  await shows('Verify Password');
  for (const digit of password) {
    await press(digit);
  }
}

/** A new user comes home with a new lock, and looks for its model under the "+" of the home screen. */
async function unpack(model: string): Promise<Lock> {
  await startSignedIn(journey);
  await press('OK');
  const lock = journey.world.lock({ model, isNew: true });
  await chooseModel(journey, `Tolvin ${model}`);
  return lock;
}

/** With its first password the lock is the user's, and this phone opens it. */
async function makeOwn() {
  await type(settings.initialAdminPassword);
  await press('确定');
  await shows('门锁添加成功');
}

/** Before leaving, the user replaces the factory password. */
async function leave(lock: Lock) {
  await press('取消');
  await press('立即设置');
  for (const digit of '704815704815') {
    await press(digit);
  }
  await press('确定');
  expect(lock.adminPassword).toBe('704815');
  await press('取消');
}

const cardOf = ({ model, serial }: Lock) =>
  button(new RegExp(`^${model} ${serial.slice(-4)}, Online`));

async function openDoor(lock: Lock) {
  await cardOf(lock).click();
  await press('蓝牙开锁');
  await shows('Unlock successful');
  expect(lock.isOpen).toBe(true);
}

test('a new lock comes to the phone by itself, and opens to it', async () => {
  const lock = await unpack('Z6R');
  await makeOwn();
  await leave(lock);
  await openDoor(lock);
});

test('a new lock is found on its own network, although the link breaks on the way', async () => {
  const { world } = journey;
  world.phone.facts = android;
  const home = world.wifi.joined;
  const lock = await unpack('H6R');
  await press('Add Lock');
  await press(/连接/);
  await press('继续');
  await shows('Verify Password');
  lock.closeConnection(true);
  await waitUntil(() => lock.isConnected);
  await makeOwn();
  await leave(lock);
  await cardOf(lock).waitFor();
  expect(world.wifi.joined).toBe(home);
});

test('an iPhone gets back from the network of a new lock, and then the account has the lock', async () => {
  const { world } = journey;
  const { phone, wifi } = world;
  phone.facts = ios;
  const joinMeanwhile = (...network: Parameters<typeof wifi.join>) => {
    phone.appState = 'background';
    wifi.join(...network);
    phone.appState = 'active';
  };
  const lock = await unpack('H6R');
  await press('Add Lock');
  await shows('Go to Wi-Fi page');
  joinMeanwhile(wifi.deviceNetworks[0]?.ssid ?? '', '');
  await makeOwn();
  await shows('请在手机设置中连回家里的 Wi-Fi');
  await leave(lock);
  await shows('Data retrieval failed, please try again later');
  joinMeanwhile('Maple Street 12', 'maple-12');
  await cardOf(lock).waitFor();
});

test('a lock that is added as the network goes is among the devices once it is back', async () => {
  const { world } = journey;
  const lock = await unpack('Z6R');
  await shows('Verify Password');
  world.phone.online = false;
  await makeOwn();
  await shows('手机联网后，门锁会出现在您的账号中。');
  await leave(lock);
  world.phone.online = true;
  await world.events.next('call', ({ title }) => title.startsWith('BOND_SUBMIT_LOCK_INFO'));
  await openDoor(lock);
});
