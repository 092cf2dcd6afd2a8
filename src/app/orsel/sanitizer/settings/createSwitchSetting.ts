import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { SanitizerCommandOptions } from '@orsel/framework/manage/ManagedSanitizerStore';
import { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import { observable } from 'mobx';
import type { AnswerCode } from '../logic/SanitizerMessage';
import { SanitizerReturnCode } from '../logic/SanitizerReturnCode';
import type { SettingStore } from './SettingStore';

const COMMAND_TIMEOUT_MS = 5000;

/**
 * Creates a setting that changes as soon as the user presses its switch. An answer that arrives after the
 * timeout still updates the value.
 */
export function createSwitchSetting(
  store: SettingStore,
  name: string,
  answerCode: AnswerCode,
  send: (on: number) => Operation<unknown>,
  options: SanitizerCommandOptions = { hasOwnIndicator: true },
): Setting<boolean> {
  const confirmed = observable.box<boolean | undefined>();
  let requestedValue: boolean | undefined;
  const setting = new Setting<boolean>(store, {
    confirmed,
    async change(on) {
      requestedValue = on;
      const texts = { name, failure: strings('sanitizerAutoCleanSettingPage.settingFailedMeg') };
      await store.applySetting(() => send(Number(on)), answerCode, texts, {
        timeoutMs: COMMAND_TIMEOUT_MS,
        ...options,
      });
      // If the sanitizer has accepted the change, the listener below has already updated `confirmed`.
      return confirmed.get() === on;
    },
  });
  store.addListener(EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA, (message) => {
    const isDone =
      message.cmd === answerCode && message.data.retCode === SanitizerReturnCode.SUCCESS;
    if (isDone && requestedValue !== undefined) {
      setting.setConfirmed(requestedValue);
    }
  });
  return setting;
}
