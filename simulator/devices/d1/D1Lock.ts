import { randomBytes } from 'node:crypto';
import type { D1UnlockRecord, D1WarningRecord } from '@orsel/cloud/api/responses/d1';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { locks } from '@orsel/foundation/constants/locks';
import { records } from '@orsel/foundation/constants/records';
import type { Account, OwnedDevice } from '../../cloud/accounts/Account';
import { savedKeys } from '../../cloud/d1Keys';
import { networkSetups } from '../../cloud/networkSetups';
import { redeemTempPassword } from '../../keys/tempPassword';
import { jsonResponse, type NetRequest, site, textResponse } from '../../net/Site';
import { lockRow } from '../../sample/devices';
import { d1UnlockRecords, d1WarningRecords } from '../../sample/unlockRecords';
import { pace } from '../../world/Pace';
import type { World } from '../../world/World';

export interface D1Keys {
  readonly unlockAESKey: string;
  readonly TOTPKey: string;
  readonly uid: string | number;
  readonly unlockPwd: string;
}

type Answer = readonly [code: number, data?: unknown];

export interface D1LockOptions {
  readonly serial?: string;
  /** Password for remote unlocking. Without it, the lock is factory-new. */
  readonly password?: string;
}

const { TEMP_PASSWORD_UNLOCK_EVENT } = records.D1_UNLOCK_KEY_TYPE;
const model = 'L7/L7X';
const newKey = () => randomBytes(16).toString('base64');

/**
 * A D1 lock. To set it up, a phone joins its hotspot and sends the name and password of the home network over
 * HTTP.
 */
export class D1Lock implements OwnedDevice {
  readonly model = model;
  readonly serial: string;
  /** True if the lock had no owner when it was added to the world. */
  readonly isNew: boolean;
  /** Sent by the first phone that sets up the lock. */
  keys: D1Keys | undefined;
  /** SSID of the home network. */
  network = '';
  /** Newest first, like `alarms`. */
  unlocks: readonly D1UnlockRecord[] = [];
  alarms: readonly D1WarningRecord[] = [];
  private setupTaskId = '';
  /** False after a phone has sent new keys, until the setup ends. */
  private areKeysConfirmed = true;
  /** The requests that the lock accepts in its hotspot. */
  private readonly operations: Readonly<
    Record<string, ((fields: Record<string, unknown>) => Answer) | undefined>
  > = {
    'POST /start': ({ setNetworkTaskId }) => {
      this.setupTaskId = String(setNetworkTaskId);
      return [0, { status: this.keys ? 1 : 0, lockSn: this.serial, deviceModel: model }];
    },
    'GET /getWifiList': () => [0, this.scanNetworks()],
    'POST /setKeyInfo': ({ unlockAESKey, TOTPKey, uid, unlockPwd }) => {
      this.keys = {
        unlockAESKey: String(unlockAESKey),
        TOTPKey: String(TOTPKey),
        uid: Number(uid),
        unlockPwd: String(unlockPwd),
      };
      this.areKeysConfirmed = false;
      return [0];
    },
    'POST /setNetInfo': ({ SSID, PWD }) => {
      const network = this.world.wifi.regularNetworks.find(({ ssid }) => ssid === SSID);
      if (!network || network.password !== PWD) {
        return [errorCodes.ERROR_NET_CONFIG_PWD_ERROR];
      }
      this.network = network.ssid;
      networkSetups(this.world).markJoined(this.setupTaskId);
      return [0];
    },
    'POST /end': ({ type }) => {
      // 1: the user has cancelled the setup.
      if (type === 1 && !this.areKeysConfirmed) {
        this.keys = undefined;
      }
      this.areKeysConfirmed = true;
      // The phone must receive the answer before the hotspot closes.
      this.world.clock.schedule(500, () => this.closeHotspot());
      return [0];
    },
  };

  private closeHotspot = () => {};

  constructor(
    readonly world: World,
    { serial, password }: D1LockOptions = {},
  ) {
    this.serial = serial ?? `D1${randomBytes(7).toString('hex').toUpperCase()}`;
    this.isNew = !password;
    if (password) {
      this.setUpAsUsed(password);
    } else {
      this.openHotspot();
    }
  }

  private setUpAsUsed(unlockPwd: string) {
    this.keys = { unlockAESKey: newKey(), TOTPKey: newKey(), uid: 0, unlockPwd };
    this.network = this.world.wifi.joined.ssid;
    this.unlocks = d1UnlockRecords(this.world.clock.now());
    this.alarms = d1WarningRecords(this.world.clock.now());
  }

  open(details: Pick<D1UnlockRecord, 'type' | 'displayName'>) {
    const openTime = Math.floor(this.world.clock.now() / 1000);
    this.unlocks = [{ openTime, lockUid: 0, ...details }, ...this.unlocks];
    this.world.events.add({ kind: 'world', title: `The ${model} lock opens` });
  }

  typePassword(typed: string): boolean {
    const { keys, world } = this;
    const now = world.clock.now();
    // A timestamp whose UTC fields show the local time.
    const wallTime = now - new Date(now).getTimezoneOffset() * 60_000;
    // Phones generate temporary passwords from the same values. `true`: this is a D1 lock.
    const opens = redeemTempPassword(this, [keys?.TOTPKey, keys?.unlockPwd, true], typed, wallTime);
    if (opens) {
      this.open({ type: TEMP_PASSWORD_UNLOCK_EVENT, displayName: '' });
    } else {
      world.events.add({ kind: 'world', title: `The ${model} lock rejects the password` });
    }
    return opens;
  }

  openHotspot() {
    this.closeHotspot();
    this.closeHotspot = this.world.wifi.addNetwork({
      ssid: this.hotspotName,
      password: '',
      rssi: -45,
      channel: 6,
      device: {
        site: site(['http://192.168.4.1/'], { answer: (request) => this.respond(request) }),
      },
    });
  }

  get hotspotName(): string {
    return `D1_${this.serial.slice(-4)}`;
  }

  private async respond({ method, url, body }: NetRequest) {
    await pace(this.world).wait('device');
    const operation = this.operations[`${method} ${url.pathname}`];
    if (!operation) {
      return textResponse(404, 'Not found');
    }
    const fields = method === 'POST' ? JSON.parse(body.toString('utf8')) : {};
    const [code, data] = operation(fields);
    return jsonResponse({ code, desc: '', data });
  }

  /** Like a real scan, includes a duplicate, a hidden network and the lock's own hotspot. */
  private scanNetworks() {
    const networks = this.world.wifi.regularNetworks.map(({ ssid, password }) => ({
      SSID: ssid,
      // 3 = secured
      authMode: password ? 3 : 0,
    }));
    const open = { authMode: 0 };
    return [
      ...networks,
      ...networks.slice(0, 1),
      { SSID: '', ...open },
      { SSID: this.hotspotName, ...open },
    ];
  }

  cardRow(account?: Account) {
    const nickname = `L7 ${this.serial.slice(-4)}`;
    const row = lockRow({ model, nickname, state: { online: true, door: 1, batteryValue: 90 } });
    const access = account && savedKeys(this.world).get(this.serial)?.permissions.get(account);
    // The owner of a lock in the sample data has no stored permission.
    const master = !access || access.role === locks.DEVICE_ROLE.MASTER;
    return { ...row, master, sn: this.serial, bindTime: 0 };
  }
}
