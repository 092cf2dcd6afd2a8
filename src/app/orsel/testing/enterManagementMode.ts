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

// Signs out, which also closes the connection to the lock.
afterEach(clearCache);

/**
 * Signs in Robin and enters management mode of a new lock. `prepare` can change the lock before the app
 * connects.
 */
export async function enterManagementMode(
  world: World,
  options?: LockOptions,
  prepare?: (lock: Lock) => void,
) {
  const lock = world.lock(options);
  prepare?.(lock);
  await setCurrentUser(world.signIn(world.account('13800000001', { nickName: 'Robin' })));
  const deviceProfile = await fetchProfile(lock);
  const profiles = await saveProfiles(deviceProfile);

  channel.init(handleLockMessage);
  await (lock.hotspot ? connectOnHotspot(lock) : connectOverBluetooth(lock));
  const manager = managedLock();
  const passwordVerified = nextMessage(ble.BLE_P_CMD_PASS_VERIFY_RET);
  await unwrap(manager.sendVerifyManageLockPwd(lock.adminPassword ?? ''));
  await passwordVerified;
  const lockInfoReceived = nextMessage(ble.BLE_P_CMD_SYS_CONFIG_RET);
  await unwrap(manager.sendGetLockInfoFromLock());
  const { data: lockInfo } = await lockInfoReceived;
  // In the app, the home screen of management mode does this.
  Object.assign(manager, { ...profiles, UIProfile: profiles.uiProfile, deviceProfile });
  return { lock, lockInfo, deviceProfile };
}

async function fetchProfile({ model }: Lock): Promise<DeviceProfile> {
  const allProfiles = await unwrap(cards().getDevicesProfile());
  const profile = allProfiles?.find(({ DeviceModel }) => DeviceModel === model);
  if (!profile) {
    throw new Error(`The catalogue has no "${model}"`);
  }
  return profile;
}

/** Caches the profiles, because the lock's hotspot has no internet access to fetch them. */
async function saveProfiles(deviceProfile: DeviceProfile) {
  const profiles = await unwrap(cards().getFeaturesAndUIProfileByDeviceProfile(deviceProfile));
  const key = `${deviceProfile.DeviceModel}${deviceProfile.subMF ?? ''}`;
  profileStorages.uiProfile.save(key, profiles.uiProfile);
  profileStorages.featuresProfile.save(key, profiles.featuresProfile);
  return profiles;
}

async function connectOverBluetooth({ world }: Lock) {
  const lockFound = nextMessage(ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI);
  // Without a lock ID, any lock can connect. Key type 1 is the user's QEV key.
  await channel.startAdvertising(ble.BLE_ADVERTISING_BOND_MODE_BIND_F8, '', 1);
  // Lets the lock find the phone.
  world.clock.advance(2000);
  await lockFound;
}

async function connectOnHotspot({ world }: Lock) {
  // The user has already allowed access to the local network.
  world.phone.requestedPermissions.add('local network');
  world.wifi.join(world.wifi.deviceNetworks[0]?.ssid ?? '', '');
  const connected = nextEvent(
    EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED,
    (status): status is number => status === connections.TCP_SOCKET_CONNECT_STATUS.CONNECT_SUCCESS,
  );
  channel.tcpSocketConnect();
  await connected;
}

const nextMessage = <Code extends LockMessage['cmd']>(code: Code) =>
  nextEvent(
    EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE,
    (message): message is Extract<LockMessage, { cmd: Code }> => message.cmd === code,
  );

const nextEvent = <Name extends EventName, Payload extends EventPayloads[Name]>(
  event: Name,
  matches: (payload: EventPayloads[Name]) => payload is Payload,
) =>
  new Promise<Payload>((resolve) => {
    const stop = AppEventBus.addListener(event, (payload) => {
      if (matches(payload)) {
        stop();
        resolve(payload);
      }
    });
  });
