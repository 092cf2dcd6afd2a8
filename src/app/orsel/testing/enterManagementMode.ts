import { cards } from '@orsel/devices/CardController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { profileStorages } from '@orsel/devices/profiles/profileStorage';
import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { EventName, EventPayloads } from '@orsel/foundation/events/EventPayloads';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { handleLockMessage, managedLock } from '@orsel/lockchannel/BleMessageController';
import type { LockMessage } from '@orsel/lockchannel/LockMessage';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { Lock, LockOptions } from '@simulator/devices/lock/Lock';
import type { World } from '@simulator/world/World';
import { setCurrentUser } from './setCurrentUser';
import { unwrap } from './unwrap';

const channel = PeripheralBleService.getInstance();

// With the account the link to the lock ends too.
afterEach(clearCache);

/**
 * Robin stands at a lock and has given its management password, for tests of the screens on which it is
 * managed: over Bluetooth, or on the lock's own network if the model has one, such as "H6R". What the
 * home screen of the management mode finds out for the others is there too. `prepare` changes the lock
 * before it tells of itself.
 */
export async function enterManagementMode(
  world: World,
  options?: LockOptions,
  prepare?: (lock: Lock) => void,
) {
  const lock = world.lock(options);
  prepare?.(lock);
  await setCurrentUser(world.signIn(world.account('13800000001', { nickName: 'Robin' })));
  const deviceProfile = await profileOf(lock);
  const profiles = await saveProfiles(deviceProfile);

  channel.init(handleLockMessage);
  await (lock.hotspot ? connectOnHotspot(lock) : connectOverBluetooth(lock));
  const manager = managedLock();
  const verified = nextMessage(ble.BLE_P_CMD_PASS_VERIFY_RET);
  await unwrap(manager.sendVerifyManageLockPwd(lock.adminPassword ?? ''));
  await verified;
  const told = nextMessage(ble.BLE_P_CMD_SYS_CONFIG_RET);
  await unwrap(manager.sendGetLockInfoFromLock());
  const { data: lockInfo } = await told;
  Object.assign(manager, { ...profiles, UIProfile: profiles.uiProfile, deviceProfile });
  return { lock, lockInfo, deviceProfile };
}

async function profileOf({ model }: Lock): Promise<DeviceProfile> {
  const catalogue = await unwrap(cards().getDevicesProfile());
  const profile = catalogue?.find(({ DeviceModel }) => DeviceModel === model);
  if (!profile) {
    throw new Error(`The catalogue has no "${model}"`);
  }
  return profile;
}

/** On the lock's own network there is no cloud: whoever leads there keeps the profiles before. */
async function saveProfiles(model: DeviceProfile) {
  const profiles = await unwrap(cards().getFeaturesAndUIProfileByDeviceProfile(model));
  const key = `${model.DeviceModel}${model.subMF ?? ''}`;
  profileStorages.uiProfile.save(key, profiles.uiProfile);
  profileStorages.featuresProfile.save(key, profiles.featuresProfile);
  return profiles;
}

async function connectOverBluetooth({ world }: Lock) {
  const met = nextMessage(ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI);
  await channel.startAdvertising(ble.BLE_ADVERTISING_BOND_MODE_BIND_F8, '', 1);
  // The lock takes a while to find the phone.
  world.clock.advance(2000);
  await met;
}

async function connectOnHotspot({ world }: Lock) {
  world.phone.requestedPermissions.add('local network');
  world.wifi.join(world.wifi.deviceNetworks[0]?.ssid ?? '', '');
  const connected = next(
    EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
    (status): status is number => status === connections.TCP_SOCKET_CONNECT_STATUS.CONNECT_SUCCESS,
  );
  channel.tcpSocketConnect();
  await connected;
}

const nextMessage = <Code extends LockMessage['cmd']>(code: Code) =>
  next(
    EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE,
    (message): message is Extract<LockMessage, { cmd: Code }> => message.cmd === code,
  );

const next = <Name extends EventName, News extends EventPayloads[Name]>(
  event: Name,
  isMeant: (news: EventPayloads[Name]) => news is News,
) =>
  new Promise<News>((resolve) => {
    const stop = AppEventBus.addListener(event, (news) => {
      if (isMeant(news)) {
        stop();
        resolve(news);
      }
    });
  });
