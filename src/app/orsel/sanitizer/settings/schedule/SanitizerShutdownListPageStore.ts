import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Loadable } from '@orsel/framework/Loadable';
import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observableRef, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { EffectType, type ShutdownTask } from '../../logic/records/ShutdownTask';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SettingStore } from '../SettingStore';
import { describeTask, timeText } from './describeTask';
import { showConflict } from './showConflict';
import { draftFromTask, findConflictingAction, sortByTime } from './TaskDraft';

type Tasks = readonly ShutdownTask[];

/** For all pages of the list together. */
const READ_TIMEOUT_MS = 10_000;
/** Tasks per answer, which has limited space over Bluetooth. */
const BLE_PAGE_SIZE = 14;
/** The longest list doesn't fill such a page, so `readTasks` doesn't request a second one. */
const CLOUD_PAGE_SIZE = ble.SHUTDOWN_TASK_MAX_COUNT + 1;

const isEnabled = ({ effectType }: ShutdownTask) => effectType === EffectType.ENABLED;

export class SanitizerShutdownListPageStore extends SettingStore {
  readonly name = 'SanitizerShutdownListPageStore';
  readonly tasks = new Loadable<Tasks>(this, () => {
    // Answers don't contain a request ID, so only one request is sent at a time.
    this.pendingRead = this.pendingRead.then(() => this.readTasks());
    return this.pendingRead;
  });
  /**
   * Slots of the tasks that the user has saved on this visit. They stay reserved until the task is deleted,
   * because `tasks` may be older than the save.
   */
  readonly savedSlots = new Set<number>();
  /** The task with the requested change, until the sanitizer answers. */
  @observableRef accessor pendingTask: ShutdownTask | undefined;
  private pendingRead: Operation<Tasks> = Promise.resolve({ data: [] });

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: this.leaveIfSettingsUnavailable,
    // Also called when the screen for editing a task has saved or deleted one.
    [ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK]: ({ retCode }) => {
      if (retCode === 0) {
        this.tasks.load();
      }
    },
  };

  override componentDidMount(): void {
    // Tries again after a reconnection to the MQTT broker, because remote commands fail without it.
    this.addListener(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE, (state) => {
      if (state === connections.MQTT_CONNECT_STATE.CONNECT_SUCCESS) {
        this.tasks.load();
      }
    });
    this.tasks.load();
  }

  isOn(task: ShutdownTask): boolean {
    return isEnabled(this.pendingTask?.index === task.index ? this.pendingTask : task);
  }

  @actionBound async toggle(task: ShutdownTask): Promise<void> {
    if (!isEnabled(task) && this.warnIfConflicting(task)) {
      return;
    }
    const changed = {
      ...task,
      effectType: isEnabled(task) ? EffectType.DISABLED : EffectType.ENABLED,
    };
    this.pendingTask = changed;
    const isDone = await this.applySetting(
      () => sanitizers().setAutoShutdownSetting(changed),
      ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK,
      {
        name: describeTask(task).time,
        failure: strings('sanitizerShutdownListPage.changeTaskStateFailedMsg'),
      },
      { message: strings('sanitizerShutdownListPage.changeTaskState') },
    );
    runInAction(() => {
      if (this.pendingTask === changed) {
        this.pendingTask = undefined;
      }
      if (isDone) {
        this.tasks.value = this.tasks.value?.map((one) => (one === task ? changed : one));
      }
    });
  }

  private warnIfConflicting(task: ShutdownTask): boolean {
    const draft = draftFromTask(task);
    // The list also contains `task` itself, which is disabled and therefore never counts as a conflict.
    const conflictingAction = findConflictingAction(draft, this.tasks.value ?? []);
    if (conflictingAction) {
      const on = strings('sanitizerShutdownListPage.powerOnTitle');
      const off = strings('sanitizerShutdownListPage.powerOffTitle');
      const [firstTaskTypeTitle, secondTaskTypeTitle] =
        conflictingAction === 'on' ? [on, off] : [off, on];
      const timeTitle = timeText(draft[conflictingAction] ?? 0);
      const texts = { firstTaskTypeTitle, secondTaskTypeTitle, timeTitle };
      showConflict(
        this.pageView,
        strings('sanitizerShutdownListPage.timeClashWarningTitle', texts),
      );
    }
    return conflictingAction !== undefined;
  }

  private async readTasks(): Operation<Tasks> {
    const isRemote = sanitizers().getManagementMode() === ble.MANAGEMENT_MODE.MQTT_MODE;
    const pageSize = isRemote ? CLOUD_PAGE_SIZE : BLE_PAGE_SIZE;
    const deadline = Date.now() + READ_TIMEOUT_MS;
    const tasks: ShutdownTask[] = [];
    for (let start = 0; ; start += pageSize) {
      const answer = await this.sendCommand(
        () => sanitizers().getAutoShutdownList(start, pageSize),
        ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK,
        // The list itself shows that it is loading or has failed.
        { timeoutMs: deadline - Date.now(), hasOwnIndicator: true, isOptional: true },
      );
      if (answer?.retCode !== 0) {
        const text = strings('sanitizerShutdownListPage.getShutdownTimeErrorPopContent');
        // After a lost connection, `SettingStore` shows a popup, so this failure has no text.
        return { failure: new BaseException(undefined, this.isDisconnected ? '' : text) };
      }
      tasks.push(...answer.taskList);
      if (answer.taskList.length < pageSize) {
        return { data: sortByTime(tasks) };
      }
    }
  }
}
