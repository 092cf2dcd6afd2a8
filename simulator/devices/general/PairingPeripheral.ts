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

/** How long the lock takes to join a network, and to reach its cloud from there. */
const JOIN_DELAY_MS = 1500;

/**
 * A new lock without a screen is found by Bluetooth. A web page gives it a network and its
 * administrator. Each message is a command in one byte, and a JSON text.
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
  private network: number = NETWORK_STATUS.CONFIG_FAILED;

  constructor(readonly generalLock: GeneralLock) {
    const { serial } = generalLock.lock;
    this.id = (serial.slice(-12).match(/../g) ?? []).join(':');
    this.name = DEVICE_MATCH_RULES.NAME_PATTERN + serial.slice(-4);
  }

  get isAdvertising(): boolean {
    return this.generalLock.binding !== undefined;
  }

  /** The code on the lock's back. */
  get code(): string {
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

  receive(message: Buffer, say: (message: Buffer) => void) {
    const [command] = message;
    const fields: Fields = JSON.parse(message.toString('utf8', 1) || '{}');
    const [answer, data] = this.answerTo(command, fields);
    say(Buffer.concat([Buffer.of(answer), Buffer.from(JSON.stringify(data))]));
  }

  private answerTo(command: number | undefined, fields: Fields): Answer {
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
        return [CMD.CONFIG_NETWORK_ACK, { status: NETWORK_STATUS.CONFIG_SUCCESS }];
      case CMD.START_BINDING_PROCESS:
        return [CMD.START_BINDING_PROCESS_ACK, { isBound: this.bind(fields) }];
      default:
        return [CMD.GET_NETWORK_STATUS_ACK, { status: this.network }];
    }
  }

  private join({ ssid, password }: Fields) {
    const { clock, wifi } = this.generalLock.lock.world;
    this.network = NETWORK_STATUS.CONNECTING;
    clock.schedule(JOIN_DELAY_MS, () => {
      const found = wifi.regularNetworks.find(
        (one) => one.ssid === ssid && one.password === password,
      );
      this.generalLock.lock.network = found;
      this.network = found ? NETWORK_STATUS.CLOUD_CONNECTED : NETWORK_STATUS.WIFI_CONNECT_FAILED;
    });
  }

  /** The user has to hold the lock's code, and has signed that it is to be theirs. */
  private bind({ userId, key, sign }: Fields): boolean {
    const { binding, deviceId, lock } = this.generalLock;
    const user = accounts(lock.world).requireById(String(userId));
    const isMeant =
      key === this.key &&
      this.network === NETWORK_STATUS.CLOUD_CONNECTED &&
      verify(Buffer.from(`${deviceId}${userId}`), String(sign), user.userKey?.publicKey ?? '');
    if (isMeant) {
      binding?.bindFromWebPage(user);
      binding?.typeCode();
    }
    return isMeant;
  }
}
