import { randomInt } from 'node:crypto';
import type {
  CaptureRecordRow,
  GeneralLockStatus,
  OperateRecordRow,
  PendingUserSetting,
  RemoteSetting,
  UnlockPeriod,
  VoiceMessage,
  WarningRecordRow,
} from '@orsel/cloud/api/responses/generalLock';
import { JPushType } from '@orsel/cloud/push/JPushType';
import type { DeviceRow } from '@orsel/devices/DeviceRow';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { LockParams } from '@orsel/generallock/types';
import type { Account, OwnedDevice } from '../../cloud/accounts/Account';
import { ServiceError } from '../../ServiceError';
import { captureRecords, operateRecords, warningRecords } from '../../sample/generalLockRecords';
import { lockFeatures } from '../../sample/lockFeatures';
import { lockModels } from '../../sample/lockModels';
import { remoteSettings } from '../../sample/remoteSettings';
import type { Lock } from '../lock/Lock';
import type { LockUser } from '../lock/usersAndKeys';
import { Binding } from './Binding';
import { People } from './People';
import { Themes } from './Themes';

/** How long an awake lock takes to fetch a task, and how long one waits for it. */
const FETCH_DELAY_MS = 8000;
const TASK_LIFETIME_MS = remoteOperations.DATA_TIME_STAMP.TIME_STAMP_72_HOUR;

const allOff = {
  m_lock: 0,
  m_arm: 0,
  m_child: 0,
  m_care: 0,
  m_mainLock: 0,
  m_powerSave: 0,
  s_alwaysOpen: 0,
};

/** What the cloud has taken from an app for the lock to do. */
export interface Task {
  /** Only one of a kind may wait; those without a kind don't mind each other. */
  readonly kind?: 'people' | 'setting';
  /** How the app sees it while it waits. */
  readonly pendingSetting?: PendingUserSetting;
  apply(): void;
  /** It waited too long. */
  onExpire?(): void;
}

/**
 * A General lock as its cloud has it. Its users, their keys and its own log are those of the lock at
 * the door. The cloud only files tasks: the lock alone changes its state.
 */
export class GeneralLock implements OwnedDevice {
  readonly people: People;
  status: GeneralLockStatus;
  /** What the app has asked for, and what the lock does. */
  params: { app?: LockParams; lock: LockParams };
  settings: readonly RemoteSetting[];
  /** Newest first, as the next two. */
  operateRecords: readonly OperateRecordRow[];
  captureRecords: readonly CaptureRecordRow[];
  warningRecords: readonly WarningRecordRow[];
  readonly themes = new Themes();
  readonly voiceMessages = new Map<LockUser, VoiceMessage>();
  /** While it is new. */
  binding: Binding | undefined;
  /** When users may open the door, by their numbers; always for those not in it. */
  readonly unlockPeriods = new Map<number, UnlockPeriod>();
  /** What the next signed operation must carry. */
  counter = randomInt(1, 1000);
  /** Behind the ids of those that the sample has. */
  private events = 1000;
  private readonly answered = new Map<string, () => void>();
  private waiting: readonly (Task & { readonly time: number })[] = [];

  constructor(
    readonly lock: Lock,
    private readonly row: DeviceRow = lock.cardRow(),
  ) {
    const now = lock.world.clock.now();
    const { online, ...state } = row.extData ?? {};
    this.people = new People(lock);
    if (!lock.adminPassword) {
      this.binding = new Binding(lock, this.deviceId, (account, secret, sealed) => {
        this.binding = undefined;
        const user = this.people.addUser(account.nickName || 'Administrator');
        this.people.addPhone(account, user, secret, sealed);
        account.addDevices(this);
        this.sendPush(JPushType.JPUSH_LOCK_KEY_LIST_CHANGE);
      });
    }
    this.status = { ...state, online: Number(online), activeTime: now };
    this.params = { lock: { u_time: now, r_video: 1, ...allOff } };
    this.settings = remoteSettings(now);
    this.operateRecords = operateRecords(this.deviceId, now, this.hasFeature('BJ6Solution'));
    this.captureRecords = captureRecords(this.deviceId, now);
    this.warningRecords = warningRecords(this.deviceId, now);
  }

  get deviceId(): string {
    return this.row.deviceId ?? '';
  }

  get isOnline(): boolean {
    return (this.status.onlineV2 ?? this.status.online) === 1;
  }

  /** Whether it can do what this feature is about. */
  hasFeature(code: string): boolean {
    const model = lockModels.find((one) => one.model === this.lock.model);
    return !!model && lockFeatures(model).some(({ Code }) => Code === code);
  }

  cardRow(account: Account): DeviceRow {
    const { online, onlineV2, door, batteryValue } = this.status;
    return {
      ...this.row,
      master: this.people.isAdministrator(account),
      extData: { ...this.row.extData, online, onlineV2, door, batteryValue },
    };
  }

  /** Takes each signed operation once. An app that got no answer sends it again, and gets the same. */
  runOnce(counter: number | string, sign: string, work: () => void) {
    const known = this.answered.get(sign);
    if (known) {
      known();
      return;
    }
    if (Number(counter) !== this.counter) {
      throw new ServiceError(
        'ERROR_SYSTEM_ERROR',
        `The counter is at ${this.counter}, not ${counter}`,
      );
    }
    this.counter += 1;
    try {
      work();
      this.answered.set(sign, () => undefined);
    } catch (error) {
      this.answered.set(sign, () => {
        throw error;
      });
      throw error;
    }
  }

  /** What the lock has still to do. */
  get tasks(): readonly Task[] {
    const { clock } = this.lock.world;
    const isDue = ({ time }: { time: number }) => time + TASK_LIFETIME_MS > clock.now();
    const late = this.waiting.filter((task) => !isDue(task));
    this.waiting = this.waiting.filter(isDue);
    for (const task of late) {
      task.onExpire?.();
    }
    return this.waiting;
  }

  queueTask(task: Task) {
    if (task.kind && this.tasks.some(({ kind }) => kind === task.kind)) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST', 'The lock has such a task already');
    }
    const { clock } = this.lock.world;
    const filed = { ...task, time: clock.now() };
    this.waiting = [...this.waiting, filed];
    clock.schedule(FETCH_DELAY_MS, () => {
      // It may have fetched this one earlier, and takes its time for the next.
      if (this.isOnline && this.waiting.includes(filed)) {
        this.synchronise();
      }
    });
  }

  /** The lock fetches its tasks and does them. Gives their number. */
  synchronise(): number {
    const { tasks } = this;
    this.waiting = [];
    for (const task of tasks) {
      task.apply();
    }
    if (tasks.length > 0) {
      this.sendPush(JPushType.JPUSH_LOCK_KEY_LIST_CHANGE);
    }
    return tasks.length;
  }

  /** `data` is a text to show, or a record for the app. */
  sendPush(type: number, data: string | object = '', more: object = {}) {
    const text = typeof data === 'string' ? data : JSON.stringify(data);
    this.lock.world.phone.receiveMessage({ type, data: text, deviceId: this.deviceId, ...more });
  }

  /** What the rows of the records begin with. The cloud has heard from the lock. */
  private newEvent() {
    const ctime = this.lock.world.clock.now();
    this.status = { ...this.status, activeTime: ctime };
    this.events += 1;
    return { id: this.events, deviceId: this.deviceId, ctime };
  }

  addRecord(type: number, data: object) {
    const event = this.newEvent();
    const row = { ...event, type, time: seconds(event.ctime), data: JSON.stringify(data) };
    this.operateRecords = [row, ...this.operateRecords];
  }

  /** The camera has seen something. */
  addCapture(what: Pick<CaptureRecordRow, 'type' | 'imageUrl' | 'videoUrl'>) {
    const event = this.newEvent();
    const row = { ...event, time: seconds(event.ctime), ...what };
    this.captureRecords = [row, ...this.captureRecords];
  }

  addWarning(alarm: Omit<WarningRecordRow, 'id' | 'deviceId' | 'triggerTime'>): WarningRecordRow {
    const event = this.newEvent();
    const row = { ...event, triggerTime: seconds(event.ctime), ...alarm };
    this.warningRecords = [row, ...this.warningRecords];
    return row;
  }
}

const seconds = (ms: number) => Math.floor(ms / 1000);
