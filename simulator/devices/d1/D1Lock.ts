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
  /** For remote unlocking. With it the lock has long been in use, without it is fresh from the shop. */
  readonly password?: string;
}

const { TEMP_PASSWORD_UNLOCK_EVENT } = records.D1_UNLOCK_KEY_TYPE;
const model = 'L7/L7X';
const newKey = () => randomBytes(16).toString('base64');

/** A lock that is put on the home network over HTTP, on its own access point. */
export class D1Lock implements OwnedDevice {
  readonly model = model;
  readonly serial: string;
  /** It came from the shop since the world began. */
  readonly isNew: boolean;
  /** From the first phone that sets it up. */
  keys: D1Keys | undefined;
  /** The name of its home network. */
  network = '';
  /** Newest first, as the next. */
  unlocks: readonly D1UnlockRecord[] = [];
  alarms: readonly D1WarningRecord[] = [];
  private setup = '';
  /** A setup that is given up takes back only the keys that it brought. */
  private hasKeptKeys = true;
  private readonly operations: Readonly<
    Record<string, ((fields: Record<string, unknown>) => Answer) | undefined>
  > = {
    'POST /start': ({ setNetworkTaskId }) => {
      this.setup = String(setNetworkTaskId);
      return [0, { status: this.keys ? 1 : 0, lockSn: this.serial, deviceModel: model }];
    },
    'GET /getWifiList': () => [0, this.networks()],
    'POST /setKeyInfo': ({ unlockAESKey, TOTPKey, uid, unlockPwd }) => {
      this.keys = {
        unlockAESKey: String(unlockAESKey),
        TOTPKey: String(TOTPKey),
        uid: Number(uid),
        unlockPwd: String(unlockPwd),
      };
      this.hasKeptKeys = false;
      return [0];
    },
    'POST /setNetInfo': ({ SSID, PWD }) => {
      const network = this.world.wifi.regularNetworks.find(({ ssid }) => ssid === SSID);
      if (!network || network.password !== PWD) {
        return [errorCodes.ERROR_NET_CONFIG_PWD_ERROR];
      }
      this.network = network.ssid;
      networkSetups(this.world).markJoined(this.setup);
      return [0];
    },
    'POST /end': ({ type }) => {
      if (type === 1 && !this.hasKeptKeys) {
        this.keys = undefined;
      }
      this.hasKeptKeys = true;
      this.world.clock.schedule(500, () => this.closeAccessPoint());
      return [0];
    },
  };

  private closeAccessPoint = () => {};

  constructor(
    readonly world: World,
    { serial, password }: D1LockOptions = {},
  ) {
    this.serial = serial ?? `D1${randomBytes(7).toString('hex').toUpperCase()}`;
    this.isNew = !password;
    if (password) {
      this.setUpAsUsed(password);
    } else {
      this.openAccessPoint();
    }
  }

  private setUpAsUsed(unlockPwd: string) {
    this.keys = { unlockAESKey: newKey(), TOTPKey: newKey(), uid: 0, unlockPwd };
    this.network = this.world.wifi.joined.ssid;
    this.unlocks = d1UnlockRecords(this.world.clock.now());
    this.alarms = d1WarningRecords(this.world.clock.now());
  }

  open(how: Pick<D1UnlockRecord, 'type' | 'displayName'>) {
    const openTime = Math.floor(this.world.clock.now() / 1000);
    this.unlocks = [{ openTime, lockUid: 0, ...how }, ...this.unlocks];
    this.world.events.add({ kind: 'world', title: `The ${model} lock opens` });
  }

  /** Somebody types a temporary password on the keypad. Tells whether the lock opens. */
  typePassword(typed: string): boolean {
    const { keys, world } = this;
    const now = world.clock.now();
    const wallTime = now - new Date(now).getTimezoneOffset() * 60_000;
    const opens = redeemTempPassword(this, [keys?.TOTPKey, keys?.unlockPwd, true], typed, wallTime);
    if (opens) {
      this.open({ type: TEMP_PASSWORD_UNLOCK_EVENT, displayName: '' });
    } else {
      world.events.add({ kind: 'world', title: `The ${model} lock refuses the password` });
    }
    return opens;
  }

  /** It closes when a setup ends. */
  openAccessPoint() {
    this.closeAccessPoint();
    this.closeAccessPoint = this.world.wifi.addNetwork({
      ssid: this.accessPoint,
      password: '',
      rssi: -45,
      channel: 6,
      device: {
        site: site(['http://192.168.4.1/'], { answer: (request) => this.answer(request) }),
      },
    });
  }

  get accessPoint(): string {
    return `D1_${this.serial.slice(-4)}`;
  }

  private async answer({ method, url, body }: NetRequest) {
    await pace(this.world).wait('device');
    const operation = this.operations[`${method} ${url.pathname}`];
    if (!operation) {
      return textResponse(404, 'Not found');
    }
    const fields = method === 'POST' ? JSON.parse(body.toString('utf8')) : {};
    const [code, data] = operation(fields);
    return jsonResponse({ code, desc: '', data });
  }

  /** As its radio hears them: some twice, some without a name, and itself. */
  private networks() {
    const names = this.world.wifi.regularNetworks.map(({ ssid, password }) => ({
      SSID: ssid,
      authMode: password ? 3 : 0,
    }));
    const open = { authMode: 0 };
    return [
      ...names,
      ...names.slice(0, 1),
      { SSID: '', ...open },
      { SSID: this.accessPoint, ...open },
    ];
  }

  cardRow(account?: Account) {
    const nickname = `L7 ${this.serial.slice(-4)}`;
    const row = lockRow({ model, nickname, state: { online: true, door: 1, batteryValue: 90 } });
    const right = account && savedKeys(this.world).get(this.serial)?.rights.get(account);
    const master = !right || right.role === locks.DEVICE_ROLE.MASTER;
    return { ...row, master, sn: this.serial, bindTime: 0 };
  }
}
