import { webPages } from '@orsel/foundation/constants/webPages';
import { runAction } from '@simulator/actions/runAction';
import { messagingLogins } from '@simulator/cloud/accounts/messagingLogins';
import type { Sanitizer } from '@simulator/devices/sanitizer/Sanitizer';
import { sanitizerRegistry } from '@simulator/devices/sanitizer/SanitizerRegistry';
import { messageBroker } from '@simulator/net/MessageBroker';
import { location } from '@simulator/phone/location';
import { scanner } from '@simulator/phone/Scanner';
import { type ConnectionFault, connectionFaults } from './bare/network';
import type { PhoneDriver } from './support/PhoneDriver';
import { type System, setUpPhones } from './support/setUpPhones';
import { signIn } from './support/signIn';
import type { WebPage } from './support/WebPage';

const { H5_MESSAGE_CMD: cmd } = webPages;
const startPhone = setUpPhones();

async function openVoiceMessage(phone: PhoneDriver): Promise<WebPage> {
  await phone.press(/^Front door/);
  await phone.press(/^Users/);
  await phone.press('小美');
  await phone.press(/^Voice message/);
  return phone.waitForWebPage();
}

/** Sends the same request through the web page twice: normally, and with an interrupted response. */
async function testInterruptedResponse(phone: PhoneDriver, fault: ConnectionFault) {
  const page = await openVoiceMessage(phone);
  const pageParams = new URLSearchParams(page.url.hash.split('?')[1]);
  const url = `/api/theme/getUserVoiceMsg?deviceId=${pageParams.get('deviceId')}&userId=2`;
  const headers = {
    authorization: `Bearer ${pageParams.get('appId')}${pageParams.get('secret')}`,
    sessionId: pageParams.get('sid'),
  };
  const fetchStatus = async () => {
    const request = { requestId: '1', url, method: 'GET', headers };
    const { result } = Object(await page.requestAnswer(cmd.H5_TO_MINI_APP_HTTPS_REQUEST, request));
    return result.status;
  };
  expect(await fetchStatus()).toBe(200);
  connectionFaults(phone.world).set(/getUserVoiceMsg/, fault);
  expect(await fetchStatus()).not.toBe(200);
}

async function openSanitizerRemotely(phone: PhoneDriver): Promise<Sanitizer> {
  await runAction(phone.world, 'placePhone', '{"place":"away"}');
  await phone.press(/^Living-room air/);
  await phone.waitForText('Powered On');
  return phone.waitFor('sanitizer', () => sanitizerRegistry(phone.world).current);
}

async function switchMode(phone: PhoneDriver, sanitizer: Sanitizer) {
  const { mode } = sanitizer;
  await phone.press('Disinfection');
  await phone.waitFor('other mode', () => sanitizer.mode !== mode);
}

type TestCase = readonly [what: string, os: System, run: (phone: PhoneDriver) => Promise<void>];

const testCases: TestCase[] = [
  ...(['android', 'ios'] as const).flatMap((os): TestCase[] => [
    [
      'starts without a network',
      os,
      async (phone) => {
        await phone.waitForText('Front door');
        phone.world.phone.online = false;
        phone.restartApp();
        await phone.waitForText('Front door');
        await phone.waitForText(/^The network connection is abnormal/);
      },
    ],
    [
      'shows an error when a picture cannot be saved',
      os,
      async (phone) => {
        await phone.press(/^Front door/);
        await phone.press('More');
        await phone.press('ALARM');
        await phone.press('Theft Risk Alarm');
        phone.world.phone.online = false;
        await phone.press('Save');
        await phone.waitForText('Save failed');
      },
    ],
    [
      'returns an error to a web page after a lost response',
      os,
      (phone) => testInterruptedResponse(phone, 'lost'),
    ],
    [
      'returns an error to a web page after a stalled response',
      os,
      (phone) => testInterruptedResponse(phone, 'stalled'),
    ],
    [
      'shows an error without the microphone permission',
      os,
      async (phone) => {
        const { refusedPermissions } = phone.world.phone;
        refusedPermissions.add('microphone').add('android.permission.RECORD_AUDIO');
        const page = await openVoiceMessage(phone);
        // The error code for a missing permission is 9004.
        await expect(
          page.requestAnswer(cmd.H5_TO_MINI_APP_START_RECORD_USER_VOICE_MSG),
        ).rejects.toThrow('9004');
        await phone.waitForText('Microphone permission not obtained');
      },
    ],
  ]),
  [
    'reconnects after the message broker has rejected a login',
    'android',
    async (phone) => {
      const { world } = phone;
      const sanitizer = await openSanitizerRemotely(phone);
      const logins = [...messagingLogins(world)];
      // The broker rejects logins that are missing here.
      messagingLogins(world).clear();
      messageBroker(world).dropPhones();
      // The app tries to reconnect after a second.
      await phone.advanceTime(5000);
      for (const [account, login] of logins) {
        messagingLogins(world).set(account, login);
      }
      // After a rejected login, the next attempt follows ten seconds later.
      await phone.advanceTime(20_000);
      await switchMode(phone, sanitizer);
    },
  ],
  [
    'reconnects when the message broker stops responding',
    'android',
    async (phone) => {
      const sanitizer = await openSanitizerRemotely(phone);
      connectionFaults(phone.world).set(/mqtt/, 'stalled');
      // The app sends a ping every 15 seconds, and notices that the broker doesn't respond.
      await phone.advanceTime(30_000);
      connectionFaults(phone.world).clear();
      await phone.advanceTime(5000);
      await switchMode(phone, sanitizer);
    },
  ],
  [
    "reconnects to a lock's hotspot",
    'android',
    async (phone) => {
      await phone.press(/^Guest house/);
      await phone.press('Device Information');
      await phone.press('进入门锁管理模式');
      await phone.press('Manage Lock');
      await phone.press('连接');
      await phone.press('继续');
      await phone.waitForText('Verify Password');
      for (const digit of '135790') {
        await phone.press(digit);
      }
      await phone.waitForText('设置');
      connectionFaults(phone.world).set(/^192[.]168[.]43[.]1:/, 'lost');
      // The app checks the connection every three seconds.
      await phone.advanceTime(4000);
      connectionFaults(phone.world).clear();
      await phone.waitForText('连接已恢复');
    },
  ],
  [
    'finds a lock after location services have been turned on',
    'android',
    async (phone) => {
      const { world } = phone;
      await runAction(world, 'unpackPairingLock', '');
      await phone.press('Add a Device');
      await phone.press('Scan');
      await phone.waitFor('scanner', () => scanner(world).view);
      scanner(world).scan(scanner(world).view?.codes[0]?.code ?? '');
      const page = await phone.waitForWebPage();
      const action = 'startBluetoothDevicesDiscovery';
      const search = () => page.postMessage({ type: 'BLE_ACTION', action, requestId: 'search' });
      location(world).on = false;
      search();
      await phone.advanceTime(1000);
      location(world).on = true;
      search();
      await phone.advanceTime(3000);
      const found = page.unreadMessages.filter(({ event }) => event === 'deviceFound');
      expect(found).toHaveLength(1);
      const [device] = Object(found[0]?.data).devices;
      const connect = { type: 'BLE_ACTION', action: 'createBLEConnection', requestId: 'connect' };
      page.postMessage({ ...connect, params: device });
      const answer = await page.waitForMessage('link', ({ requestId }) => requestId === 'connect');
      expect(answer.success).toBe(true);
    },
  ],
];

test.each(testCases)('%s (%s)', async (_, os, run) => {
  // Level 30 is Android 11, where Bluetooth scans require location services. One test turns them off.
  const phone = startPhone(os, os === 'android' ? { apiLevel: 30 } : {});
  await signIn(phone);
  await run(phone);
});

test('signs in on an Android phone with a Chinese model name', async () => {
  const phone = startPhone('android', { model: '小米 14' });
  await signIn(phone);
});
