import { twoDigits } from '@orsel/foundation/utils/twoDigits';
import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { showWheelPicker } from '@orsel/framework/widgets/showWheelPicker';
import { strings } from '@orsel/i18n/strings';
import { actionBound, observableRef, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import { EffectType, type ShutdownTask } from '../../logic/records/ShutdownTask';
import { sanitizers } from '../../logic/SanitizerLocalController';
import { SettingStore } from '../SettingStore';
import { describeTask, timeText } from './describeTask';
import { promptForWeekdays, WeekdaySelection } from './promptForWeekdays';
import { showConflict } from './showConflict';
import {
  draftFromTask,
  emptyDraft,
  findConflictingAction,
  findFreeSlot,
  isSameDraft,
  type TaskDraft,
  taskFromDraft,
} from './TaskDraft';

const numbersWithUnit = (count: number, unit: string) =>
  Array.from({ length: count }, (_, number) => `${twoDigits(number)}${unit}`);

export class SanitizerShutdownSettingPageStore extends SettingStore {
  readonly name = 'SanitizerShutdownSettingPageStore';
  @observableRef accessor draft: TaskDraft;
  /** Undefined for a new task. */
  readonly task: ShutdownTask | undefined;
  /** A new task gets its slot when it is first saved. */
  private slot: number | undefined;
  /**
   * Once a change has been sent, the sanitizer may no longer have the original task, so `save` sends even an
   * unchanged draft.
   */
  private hasSent = false;
  private readonly weekdaySelection: WeekdaySelection;

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: this.leaveIfSettingsUnavailable,
  };

  constructor(private readonly params: ParamsOf<'sanitizerShutdownSettingPage'>) {
    super();
    const { shutdownTask: task } = params;
    this.task = task;
    this.slot = task?.index;
    this.draft = task ? draftFromTask(task) : emptyDraft;
    this.weekdaySelection = new WeekdaySelection(this.draft.week);
  }

  private get otherTasks(): readonly ShutdownTask[] {
    return this.params.shutdownTaskList().filter(({ index }) => index !== this.slot);
  }

  @actionBound async pickDays(): Promise<void> {
    const isConfirmed = await promptForWeekdays(this.pageView, this.weekdaySelection);
    runInAction(() => {
      // "Cancel" discards the selection. The back key keeps it for the next time.
      if (isConfirmed) {
        this.change({ week: this.weekdaySelection.week });
      } else if (isConfirmed === false) {
        this.weekdaySelection.week = this.draft.week;
      }
    });
  }

  @actionBound async pickTime(powerAction: 'on' | 'off'): Promise<void> {
    const now = new Date();
    const selectedMinute = this.draft[powerAction] ?? now.getHours() * 60 + now.getMinutes();
    const indices = await showWheelPicker(this.pageView, {
      title: strings('sanitizerShutdownSettingPage.timeSettingTitle'),
      wheels: [
        numbersWithUnit(24, strings('sanitizerShutdownSettingPage.hourTitle')),
        numbersWithUnit(60, strings('sanitizerShutdownSettingPage.minuteTitle')),
      ],
      accessibilityLabels: [
        strings('dataTimeStamp.hourTitle'),
        strings('dataTimeStamp.minuteTitle'),
      ],
      selected: [Math.floor(selectedMinute / 60), selectedMinute % 60],
    });
    if (indices) {
      const [hour = 0, minute = 0] = indices;
      this.change({ [powerAction]: hour * 60 + minute });
    }
  }

  @actionBound change(changes: Partial<TaskDraft>): void {
    this.draft = { ...this.draft, ...changes };
  }

  @actionBound async save(): Promise<void> {
    const { draft, task, pageView } = this;
    if (task && !this.hasSent && isSameDraft(draft, draftFromTask(task))) {
      pageView.goBack();
      return;
    }
    const error = getDraftError(draft);
    const slot = this.slot ?? findFreeSlot(this.otherTasks, this.params.savedSlots);
    if (error || slot === undefined) {
      pageView.showHUDMessage(error ?? strings('sanitizerShutdownListPage.countLimitTitle'));
      return;
    }
    if (!this.warnIfConflicting()) {
      this.slot = slot;
      this.params.savedSlots?.add(slot);
      await this.sendTask(taskFromDraft(draft, slot), 'addingTitle', 'addFailedMeg');
    }
  }

  @actionBound async delete(): Promise<void> {
    if (this.task) {
      this.params.savedSlots?.delete(this.task.index);
      const deletedTask = { ...this.task, effectType: EffectType.DELETED };
      await this.sendTask(deletedTask, 'deletingTitle', 'deleteFailedMeg');
    }
  }

  private async sendTask(
    task: ShutdownTask,
    message: 'addingTitle' | 'deletingTitle',
    failure: 'addFailedMeg' | 'deleteFailedMeg',
  ) {
    this.hasSent = true;
    const isDone = await this.applySetting(
      () => sanitizers().setAutoShutdownSetting(task),
      ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK,
      {
        name: describeTask(task).time,
        done: task.effectType === EffectType.DELETED ? 'done.deleted' : 'done.saved',
        failure: strings(`sanitizerShutdownSettingPage.${failure}`),
      },
      { message: strings(`sanitizerShutdownSettingPage.${message}`) },
    );
    if (isDone) {
      this.pageView.goBack();
    }
  }

  private warnIfConflicting(): boolean {
    const { draft, otherTasks, pageView } = this;
    const conflictingAction = findConflictingAction(draft, otherTasks);
    if (conflictingAction) {
      const on = strings('sanitizerShutdownSettingPage.powerOnTimeTitle').toLowerCase();
      const off = strings('sanitizerShutdownSettingPage.powerOffTimeTitle').toLowerCase();
      const [firstTaskTypeTitle, secondTaskTypeTitle] =
        conflictingAction === 'on' ? [on, off] : [off, on];
      const timeTitle = timeText(draft[conflictingAction] ?? 0);
      const texts = { firstTaskTypeTitle, secondTaskTypeTitle, timeTitle };
      showConflict(pageView, strings('sanitizerShutdownSettingPage.timeClashWarningTitle', texts));
    }
    return conflictingAction !== undefined;
  }
}

function getDraftError({ on, off }: TaskDraft): string | undefined {
  if (on === undefined && off === undefined) {
    return strings('sanitizerShutdownSettingPage.powerOnTimeAndPowerOffTimeAreEmpty');
  }
  return on === off
    ? strings('sanitizerShutdownSettingPage.powerOnTimeIsSamePowerOffTime')
    : undefined;
}
