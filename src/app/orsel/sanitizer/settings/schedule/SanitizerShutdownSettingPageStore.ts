import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import type { SanitizerReactions } from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observableRef, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { EffectType, type ShutdownTask } from '../../logic/records/ShutdownTask';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SettingStore } from '../SettingStore';
import { taskWords, timeText } from './describeTask';
import { askWeekdays, WeekTicks } from './promptForWeekdays';
import { tellClash } from './showConflict';
import {
  clashOf,
  draftOf,
  emptyDraft,
  freeSlot,
  isSame,
  type TaskDraft,
  taskOf,
} from './TaskDraft';

const upTo = (count: number, unit: string) =>
  Array.from({ length: count }, (_, number) => `${twoDigits(number)}${unit}`);

export class SanitizerShutdownSettingPageStore extends SettingStore {
  readonly name = 'SanitizerShutdownSettingPageStore';
  @observableRef accessor draft: TaskDraft;
  /** Nothing for a new one. */
  readonly task: ShutdownTask | undefined;
  /** Its slot. A new task gets one when it is first saved, and keeps it when it is corrected after that. */
  private index: number | undefined;
  /** Then nobody knows what the sanitizer has: whoever hasn't waited may want the former task back. */
  private hasSent = false;
  private readonly ticks: WeekTicks;

  protected override readonly sanitizerMessages: SanitizerReactions = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: this.leaveWithoutBase,
  };

  constructor(private readonly params: ParamsOf<'sanitizerShutdownSettingPage'>) {
    super();
    const { shutdownTask: task } = params;
    this.task = task;
    this.index = task?.index;
    this.draft = task ? draftOf(task) : emptyDraft;
    this.ticks = new WeekTicks(this.draft.week);
  }

  private get others(): readonly ShutdownTask[] {
    return this.params.shutdownTaskList().filter(({ index }) => index !== this.index);
  }

  @actionBound async pickDays(): Promise<void> {
    const isConfirmed = await askWeekdays(this.pageView, this.ticks);
    runInAction(() => {
      if (isConfirmed) {
        this.change({ week: this.ticks.week });
      } else if (isConfirmed === false) {
        this.ticks.week = this.draft.week;
      }
    });
  }

  @actionBound async pickTime(edge: 'on' | 'off'): Promise<void> {
    const now = new Date();
    const present = this.draft[edge] ?? now.getHours() * 60 + now.getMinutes();
    const places = await showWheelPicker(this.pageView, {
      title: strings('sanitizerShutdownSettingPage.timeSettingTitle'),
      wheels: [
        upTo(24, strings('sanitizerShutdownSettingPage.hourTitle')),
        upTo(60, strings('sanitizerShutdownSettingPage.minuteTitle')),
      ],
      names: [strings('dataTimeStamp.hourTitle'), strings('dataTimeStamp.minuteTitle')],
      selected: [Math.floor(present / 60), present % 60],
    });
    if (places) {
      const [hour = 0, minute = 0] = places;
      this.change({ [edge]: hour * 60 + minute });
    }
  }

  @actionBound change(changes: Partial<TaskDraft>): void {
    this.draft = { ...this.draft, ...changes };
  }

  @actionBound async save(): Promise<void> {
    const { draft, task, pageView } = this;
    if (task && !this.hasSent && isSame(draft, draftOf(task))) {
      pageView.goBack();
      return;
    }
    const objection = objectionTo(draft);
    const slot = this.index ?? freeSlot(this.others);
    if (objection || slot === undefined) {
      pageView.showHUDMessage(objection ?? strings('sanitizerShutdownListPage.countLimitTitle'));
      return;
    }
    if (!this.clashes()) {
      this.index = slot;
      await this.write(taskOf(draft, slot), 'addingTitle', 'addFailedMeg');
    }
  }

  @actionBound async delete(): Promise<void> {
    if (this.task) {
      const gone = { ...this.task, effectType: EffectType.DELETED };
      await this.write(gone, 'deletingTitle', 'deleteFailedMeg');
    }
  }

  /** The screen below hears it too, and shows it. */
  private async write(
    task: ShutdownTask,
    message: 'addingTitle' | 'deletingTitle',
    failure: 'addFailedMeg' | 'deleteFailedMeg',
  ) {
    this.hasSent = true;
    const isDone = await this.command(
      () => sanitizers().setAutoShutdownSetting(task),
      ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK,
      {
        name: taskWords(task).time,
        done: task.effectType === EffectType.DELETED ? 'done.deleted' : 'done.saved',
        failure: strings(`sanitizerShutdownSettingPage.${failure}`),
      },
      { message: strings(`sanitizerShutdownSettingPage.${message}`) },
    );
    if (isDone) {
      this.pageView.goBack();
    }
  }

  /** Then the user knows. */
  private clashes(): boolean {
    const { draft, others, pageView } = this;
    const clash = clashOf(draft, others);
    if (clash) {
      const on = strings('sanitizerShutdownSettingPage.powerOnTimeTitle').toLowerCase();
      const off = strings('sanitizerShutdownSettingPage.powerOffTimeTitle').toLowerCase();
      const [firstTaskTypeTitle, secondTaskTypeTitle] = clash === 'on' ? [on, off] : [off, on];
      const timeTitle = timeText(draft[clash] ?? 0);
      const words = { firstTaskTypeTitle, secondTaskTypeTitle, timeTitle };
      tellClash(pageView, strings('sanitizerShutdownSettingPage.timeClashWarningTitle', words));
    }
    return clash !== undefined;
  }
}

/** Nothing for times that can be. */
function objectionTo({ on, off }: TaskDraft): string | undefined {
  if (on === undefined && off === undefined) {
    return strings('sanitizerShutdownSettingPage.powerOnTimeAndPowerOffTimeAreEmpty');
  }
  return on === off
    ? strings('sanitizerShutdownSettingPage.powerOnTimeIsSamePowerOffTime')
    : undefined;
}
