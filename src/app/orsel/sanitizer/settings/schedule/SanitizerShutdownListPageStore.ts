import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Loaded } from '@orsel/framework/Loadable';
import type { SanitizerReactions } from '@orsel/framework/manage/ManagedSanitizerStore';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observableRef, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { EffectType, type ShutdownTask } from '../../logic/records/ShutdownTask';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SettingStore } from '../SettingStore';
import { taskWords, timeText } from './describeTask';
import { tellClash } from './showConflict';
import { clashOf, draftOf, inOrder } from './TaskDraft';

type Tasks = readonly ShutdownTask[];

/** Milliseconds for the whole list. */
const PATIENCE = 10_000;
/** As many as fit into one answer over Bluetooth; through the cloud all of them do. */
const NEAR_PAGE = 14;
const FAR_PAGE = ble.SHUTDOWN_TASK_MAX_COUNT + 1;

const isEnabled = ({ effectType }: ShutdownTask) => effectType === EffectType.ENABLED;

export class SanitizerShutdownListPageStore extends SettingStore {
  readonly name = 'SanitizerShutdownListPageStore';
  readonly tasks = new Loaded<Tasks>(this, () => {
    // Answers don't say to which question they belong: there is one at a time.
    this.reading = this.reading.then(() => this.readTasks());
    return this.reading;
  });
  /** As the user wants it; the sanitizer has not answered yet. */
  @observableRef accessor changing: ShutdownTask | undefined;
  private reading: Operation<Tasks> = Promise.resolve({ data: [] });

  protected override readonly sanitizerMessages: SanitizerReactions = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: this.leaveWithoutBase,
    // Also of what has been saved or deleted on the screen above.
    [ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK]: ({ retCode }) => {
      if (retCode === 0) {
        this.tasks.load();
      }
    },
  };

  override componentDidMount(): void {
    // From afar the sanitizer is heard again a little later than the network is back.
    this.addListener(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE, (state) => {
      if (state === connections.MQTT_CONNECT_STATE.CONNECT_SUCCESS) {
        this.tasks.load();
      }
    });
    this.tasks.load();
  }

  isOn(task: ShutdownTask): boolean {
    return isEnabled(this.changing?.index === task.index ? this.changing : task);
  }

  @actionBound async toggle(task: ShutdownTask): Promise<void> {
    if (!isEnabled(task) && this.clashes(task)) {
      return;
    }
    const changed = {
      ...task,
      effectType: isEnabled(task) ? EffectType.DISABLED : EffectType.ENABLED,
    };
    this.changing = changed;
    const isDone = await this.command(
      () => sanitizers().setAutoShutdownSetting(changed),
      ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK,
      {
        name: taskWords(task).time,
        failure: strings('sanitizerShutdownListPage.changeTaskStateFailedMsg'),
      },
      { message: strings('sanitizerShutdownListPage.changeTaskState') },
    );
    runInAction(() => {
      if (this.changing === changed) {
        this.changing = undefined;
      }
      if (isDone) {
        this.tasks.value = this.tasks.value?.map((one) => (one === task ? changed : one));
      }
    });
  }

  /** Then the user knows. */
  private clashes(task: ShutdownTask): boolean {
    const draft = draftOf(task);
    const clash = clashOf(draft, this.tasks.value ?? []);
    if (clash) {
      const on = strings('sanitizerShutdownListPage.powerOnTitle');
      const off = strings('sanitizerShutdownListPage.powerOffTitle');
      const [firstTaskTypeTitle, secondTaskTypeTitle] = clash === 'on' ? [on, off] : [off, on];
      const timeTitle = timeText(draft[clash] ?? 0);
      const words = { firstTaskTypeTitle, secondTaskTypeTitle, timeTitle };
      tellClash(this.pageView, strings('sanitizerShutdownListPage.timeClashWarningTitle', words));
    }
    return clash !== undefined;
  }

  private async readTasks(): Operation<Tasks> {
    const isFar = sanitizers().getManagementMode() === ble.MANAGEMENT_MODE.MQTT_MODE;
    const pageSize = isFar ? FAR_PAGE : NEAR_PAGE;
    const end = Date.now() + PATIENCE;
    const tasks: ShutdownTask[] = [];
    for (let start = 0; ; start += pageSize) {
      const answer = await this.ask(
        () => sanitizers().getAutoShutdownList(start, pageSize),
        ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK,
        { patience: end - Date.now(), isShown: true, isOptional: true },
      );
      if (answer?.retCode !== 0) {
        const text = strings('sanitizerShutdownListPage.getShutdownTimeErrorPopContent');
        return { failure: new BaseException(undefined, this.isLost ? '' : text) };
      }
      tasks.push(...answer.taskList);
      if (answer.taskList.length < pageSize) {
        return { data: inOrder(tasks) };
      }
    }
  }
}
