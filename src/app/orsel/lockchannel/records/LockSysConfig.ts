import { observable, observableRef } from 'mobx';
import { hasBit } from '../protocol/fields';
import { PayloadReader } from '../protocol/PayloadReader';
import { LockDateTime } from './LockDateTime';
import { type LockHotspot, readCurrentNetwork } from './LockHotspot';

/** Configuration of the managed lock. Several screens share this record and change it. */
export class LockSysConfig {
  lockSn = '';
  /** Percent, or 255 if unknown. */
  battery = 0;
  /** For example "1.26.4210". */
  currentVersion = '';
  /** "0.0.0" if there is no new firmware. */
  newVersion = '';
  /** Flags of the new firmware. Except on the models F8 and F8C, 0 means that it can't be installed yet. */
  updFlag = 0;

  /** The lock's clock, which includes its time zone. */
  @observableRef accessor timeZone = new LockDateTime(0, 0);
  /** From the stored device list. Undefined if the lock isn't in it. */
  @observable accessor name: string | undefined;

  /** Sound that signals whether the door was unlocked. */
  @observable accessor openSound = false;
  @observable accessor wifiEnable = false;
  /** Remote unlocking. */
  @observable accessor openRemote = false;
  /** Alarm if the door stays open. */
  @observable accessor closeCheck = false;
  /** True if the lock uploads its log. */
  @observable accessor uploadLogList = false;
  /** False for a new lock without a management password. */
  @observable accessor initSet = false;
  /** Alarm if somebody tries to force the lock open. */
  @observable accessor thiefPry = false;

  // Enabled ways to open the door
  @observable accessor openUserPwd = false;
  @observable accessor fingerEnable = false;
  @observable accessor cardEnable = false;
  @observable accessor phoneEnable = false;
  /** Not shown in the app, which sends it back unchanged. */
  @observable accessor backPhoneEnable = false;

  /** The Wi-Fi network that the lock uses. */
  @observableRef accessor hotspot: LockHotspot = { hotSpotName: '', authMode: 0 };
  /** One of LOCK_SYS_VOLUME. Undefined for locks without a volume setting. */
  @observable accessor sysVolume: number | undefined;
}

/** Parses the answer to the configuration request, after its result code. */
export function readSysConfig(answer: PayloadReader): LockSysConfig {
  const config = new LockSysConfig();
  const time = answer.clock();
  config.battery = answer.skip(5).u8();
  config.lockSn = answer.skip(1).uid();
  config.currentVersion = readVersion(answer);
  config.updFlag = answer.u8();
  config.newVersion = readVersion(answer);
  config.timeZone = new LockDateTime(time, answer.zone());

  const settings = answer.skip(2).u16();
  config.openSound = hasBit(settings, 0);
  config.wifiEnable = hasBit(settings, 1);
  config.openRemote = hasBit(settings, 2);
  config.closeCheck = hasBit(settings, 3);
  config.uploadLogList = hasBit(settings, 9);
  config.initSet = hasBit(settings, 11);
  config.thiefPry = hasBit(settings, 14);

  const modes = answer.u8();
  config.openUserPwd = hasBit(modes, 0);
  config.fingerEnable = hasBit(modes, 1);
  config.cardEnable = hasBit(modes, 2);
  config.phoneEnable = hasBit(modes, 3);
  config.backPhoneEnable = hasBit(modes, 4);

  // This field has 101 bytes, but the lock may omit the end.
  config.hotspot = readCurrentNetwork(new PayloadReader(answer.readUpTo(101)));
  config.sysVolume = answer.remaining > 0 ? answer.u8() : undefined;
  return config;
}

const readVersion = (answer: PayloadReader) => `${answer.u8()}.${answer.u8()}.${answer.u32()}`;
