import { randomInt } from 'node:crypto';
import type {
  CaptureRecordRow,
  GeneralLockStatus,
  OperateRecordRow,
  PendingUserChange,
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

/** How long an awake lock takes to fetch a task. */
const FETCH_DELAY_MS = 8000;
const TASK_LIFETIME_MS = remoteOperations.DATA_TIME_STAMP.TIME_STAMP_72_HOUR;

const allFeaturesOff = {
  m_lock: 0,
  m_arm: 0,
  m_child: 0,
  m_care: 0,
  m_mainLock: 0,
  m_powerSave: 0,
  s_alwaysOpen: 0,
};

/** A change that an app has requested. The cloud keeps it until the lock fetches it. */
export interface Task {
  /** Only one task of each kind can be pending. Tasks without a kind have no limit. */
  readonly kind?: 'people' | 'setting';
  /** What the app shows while the task is pending. */
  readonly pendingUserChange?: PendingUserChange;
  apply(): void;
  onExpire?(): void;
}

/** The cloud's data of a General lock. `lock` is the physical lock, with its users, keys and log. */
export class GeneralLock implements OwnedDevice {
  readonly people: People;
  status: GeneralLockStatus;
  /** `app`: the values that the app has requested. `lock`: the values that the lock uses. */
  params: { app?: LockParams; lock: LockParams };
  settings: readonly RemoteSetting[];
  /** Newest first, like `captureRecords` and `warningRecords`. */
  operateRecords: readonly OperateRecordRow[];
  captureRecords: readonly CaptureRecordRow[];
  warningRecords: readonly WarningRecordRow[];
  readonly themes = new Themes();
  readonly voiceMessages = new Map<LockUser, VoiceMessage>();
  /** The process of binding a new lock. Undefined once the lock has an administrator. */
  binding: Binding | undefined;
  /** When each user can open the door, by user ID. Users without an entry always can. */
  readonly unlockPeriods = new Map<number, UnlockPeriod>();
  /** The counter that the next signed operation must contain. */
  counter = randomInt(1, 1000);
  /** Starts after the IDs of the sample records. */
  private lastRecordId = 1000;
  /** For each signature, a function that repeats the result of the operation. */
  private readonly resultRepeaters = new Map<string, () => void>();
  private pendingTasks: readonly (Task & { readonly time: number })[] = [];

  constructor(
    readonly lock: Lock,
    private readonly row: DeviceRow = lock.cardRow(),
  ) {
    const now = lock.world.clock.now();
    const { online, ...state } = row.extData ?? {};
    this.people = new People(lock);
    if (!lock.adminPassword) {
      this.binding = new Binding(lock, this.deviceId, (account, secret, encryptedSecret) => {
        this.binding = undefined;
        const user = this.people.addUser(account.nickName || 'Administrator');
        this.people.addPhone(account, user, secret, encryptedSecret);
        account.addDevices(this);
        this.sendPush(JPushType.JPUSH_LOCK_KEY_LIST_CHANGE);
      });
    }
    this.status = { ...state, online: Number(online), activeTime: now };
    // `r_video`: keep-alive is on.
    this.params = { lock: { u_time: now, r_video: 1, ...allFeaturesOff } };
    this.settings = remoteSettings(now);
    this.operateRecords = operateRecords(this.deviceId, now, this.hasFeature('BJ6Solution'));
    this.captureRecords = captureRecords(this.deviceId, now);
    this.warningRecords = warningRecords(this.deviceId, now);
  }

  get deviceId(): string {
    return this.row.deviceId ?? '';
  }

  /** `online`: 0 offline, 1 awake, 2 asleep. Newer locks use `onlineV2` instead. */
  get isAwake(): boolean {
    return (this.status.onlineV2 ?? this.status.online) === 1;
  }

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

  /**
   * Runs a signed operation once. If the app sends it again after a lost response, repeats the first result.
   */
  runOnce(counter: number | string, signature: string, work: () => void) {
    const repeatResult = this.resultRepeaters.get(signature);
    if (repeatResult) {
      repeatResult();
      return;
    }
    if (Number(counter) !== this.counter) {
      throw new ServiceError(
        'ERROR_SYSTEM_ERROR',
        `The counter should be ${this.counter}, not ${counter}`,
      );
    }
    this.counter += 1;
    try {
      work();
      this.resultRepeaters.set(signature, () => undefined);
    } catch (error) {
      this.resultRepeaters.set(signature, () => {
        throw error;
      });
      throw error;
    }
  }

  /** The tasks that the lock hasn't fetched yet. Reading this property removes expired tasks. */
  get tasks(): readonly Task[] {
    const { clock } = this.lock.world;
    const isValid = ({ time }: { time: number }) => time + TASK_LIFETIME_MS > clock.now();
    const expired = this.pendingTasks.filter((task) => !isValid(task));
    this.pendingTasks = this.pendingTasks.filter(isValid);
    for (const task of expired) {
      task.onExpire?.();
    }
    return this.pendingTasks;
  }

  queueTask(task: Task) {
    if (task.kind && this.tasks.some(({ kind }) => kind === task.kind)) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST', 'The lock already has such a task');
    }
    const { clock } = this.lock.world;
    const pendingTask = { ...task, time: clock.now() };
    this.pendingTasks = [...this.pendingTasks, pendingTask];
    clock.schedule(FETCH_DELAY_MS, () => {
      // The lock may already have fetched this task together with an earlier one.
      if (this.isAwake && this.pendingTasks.includes(pendingTask)) {
        this.synchronise();
      }
    });
  }

  /** The lock fetches and applies its tasks. Returns their number. */
  synchronise(): number {
    const { tasks } = this;
    this.pendingTasks = [];
    for (const task of tasks) {
      task.apply();
    }
    if (tasks.length > 0) {
      this.sendPush(JPushType.JPUSH_LOCK_KEY_LIST_CHANGE);
    }
    return tasks.length;
  }

  /** `data` is a text to show, or an object for the app. */
  sendPush(type: number, data: string | object = '', extras: object = {}) {
    const text = typeof data === 'string' ? data : JSON.stringify(data);
    this.lock.world.phone.receiveMessage({ type, data: text, deviceId: this.deviceId, ...extras });
  }

  /** Returns the fields that all records have in common. Also marks the lock as active. */
  private createRecordFields() {
    const ctime = this.lock.world.clock.now();
    this.status = { ...this.status, activeTime: ctime };
    this.lastRecordId += 1;
    return { id: this.lastRecordId, deviceId: this.deviceId, ctime };
  }

  /**
   * `type`: 0 for an opened door, 1 for a closed door. `generallock/types.ts` in the app describes the
   * others.
   */
  addRecord(type: number, data: object) {
    const commonFields = this.createRecordFields();
    const row = {
      ...commonFields,
      type,
      time: toSeconds(commonFields.ctime),
      data: JSON.stringify(data),
    };
    this.operateRecords = [row, ...this.operateRecords];
  }

  /** Adds a picture or video from the lock's camera. `type`: 0 for a ring, 1 for a temporary password. */
  addCapture(capture: Pick<CaptureRecordRow, 'type' | 'imageUrl' | 'videoUrl'>) {
    const commonFields = this.createRecordFields();
    const row = { ...commonFields, time: toSeconds(commonFields.ctime), ...capture };
    this.captureRecords = [row, ...this.captureRecords];
  }

  addWarning(alarm: Omit<WarningRecordRow, 'id' | 'deviceId' | 'triggerTime'>): WarningRecordRow {
    const commonFields = this.createRecordFields();
    const row = { ...commonFields, triggerTime: toSeconds(commonFields.ctime), ...alarm };
    this.warningRecords = [row, ...this.warningRecords];
    return row;
  }
}

const toSeconds = (ms: number) => Math.floor(ms / 1000);
