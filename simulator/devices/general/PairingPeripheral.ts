import { randomBytes } from 'node:crypto';
import { settings } from '@orsel/foundation/settings';
import {
  BLE_GATT,
  CMD,
  DEVICE_MATCH_RULES,
  NETWORK_STATUS,
} from '@orsel/webpages/bluetooth/pairingProtocol';
import { accounts } from '../../cloud/accounts/Accounts';
import { verify } from '../../keys/cipher';
import type { Peripheral } from '../../phone/BleCentral';
import type { GeneralLock } from './GeneralLock';

type Fields = Readonly<Record<string, unknown>>;
type Answer = readonly [command: number, fields: Fields];

/** How long the lock takes to join a network and to reach the cloud. */
const JOIN_DELAY_MS = 1500;

/**
 * The Bluetooth side of a new lock without a screen. A web page uses it to set the lock's network and
 * administrator. Each message is a command byte followed by JSON.
 */
export class PairingPeripheral implements Peripheral {
  readonly id: string;
  readonly name: string;
  readonly services = {
    [BLE_GATT.SERVICE_UUID]: [
      { uuid: BLE_GATT.CHARACTERISTIC.WRITE, isWritable: true, isNotifiable: false },
      { uuid: BLE_GATT.CHARACTERISTIC.NOTIFY, isWritable: false, isNotifiable: true },
    ],
  };
  readonly notifyCharacteristic = BLE_GATT.CHARACTERISTIC.NOTIFY;
  private readonly key = randomBytes(16).toString('hex');
  /** Starts as a failure, because the protocol has no status for a lock that hasn't joined a network yet. */
  private networkStatus: number = NETWORK_STATUS.CONFIG_FAILED;

  constructor(readonly generalLock: GeneralLock) {
    const { serial } = generalLock.lock;
    this.id = (serial.slice(-12).match(/../g) ?? []).join(':');
    this.name = DEVICE_MATCH_RULES.NAME_PATTERN + serial.slice(-4);
  }

  get isAdvertising(): boolean {
    return this.generalLock.binding !== undefined;
  }

  /** The text of the QR code on the lock's back. */
  get qrText(): string {
    const { id, name, key, generalLock } = this;
    const fields = {
      appId: settings.appId,
      v: '1',
      name,
      mac: id,
      model: generalLock.lock.model,
      key,
    };
    return `${settings.platformUrl}/blenetconfig?${new URLSearchParams(fields)}`;
  }

  receive(message: Buffer, reply: (message: Buffer) => void) {
    const [command] = message;
    const fields: Fields = JSON.parse(message.toString('utf8', 1) || '{}');
    const [answer, data] = this.handleCommand(command, fields);
    reply(Buffer.concat([Buffer.of(answer), Buffer.from(JSON.stringify(data))]));
  }

  private handleCommand(command: number | undefined, fields: Fields): Answer {
    const { lock, deviceId } = this.generalLock;
    switch (command) {
      case CMD.GET_LOCK_INFO:
        return [CMD.GET_LOCK_INFO_ACK, { sn: lock.serial, model: lock.model, deviceId }];
      case CMD.SCAN_NETWORK_LIST: {
        const networks = lock.world.wifi.regularNetworks.map(({ ssid, rssi, password }) => ({
          ssid,
          rssi,
          isOpen: !password,
        }));
        return [CMD.SCAN_NETWORK_LIST_ACK, { networks }];
      }
      case CMD.CONFIG_NETWORK:
        this.join(fields);
        // Only confirms the command. The phone requests the outcome with `GET_NETWORK_STATUS`.
        return [CMD.CONFIG_NETWORK_ACK, { status: NETWORK_STATUS.CONFIG_SUCCESS }];
      case CMD.START_BINDING_PROCESS:
        return [CMD.START_BINDING_PROCESS_ACK, { isBound: this.bind(fields) }];
      default:
        return [CMD.GET_NETWORK_STATUS_ACK, { status: this.networkStatus }];
    }
  }

  private join({ ssid, password }: Fields) {
    const { clock, wifi } = this.generalLock.lock.world;
    this.networkStatus = NETWORK_STATUS.CONNECTING;
    clock.schedule(JOIN_DELAY_MS, () => {
      const found = wifi.regularNetworks.find(
        (one) => one.ssid === ssid && one.password === password,
      );
      this.generalLock.lock.network = found;
      this.networkStatus = found
        ? NETWORK_STATUS.CLOUD_CONNECTED
        : NETWORK_STATUS.WIFI_CONNECT_FAILED;
    });
  }

  private bind({ userId, key, sign }: Fields): boolean {
    const { binding, deviceId, lock } = this.generalLock;
    const user = accounts(lock.world).requireById(String(userId));
    const isValid =
      key === this.key &&
      this.networkStatus === NETWORK_STATUS.CLOUD_CONNECTED &&
      verify(Buffer.from(`${deviceId}${userId}`), String(sign), user.userKey?.publicKey ?? '');
    if (isValid) {
      binding?.bindFromWebPage(user);
      // Other locks wait until the user has typed a code. This lock has no screen, so it continues at once.
      binding?.enterCode();
    }
    return isValid;
  }
}
