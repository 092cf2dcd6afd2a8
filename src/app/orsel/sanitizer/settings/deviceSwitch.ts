import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import type { AnswerOptions } from '@orsel/framework/manage/ManagedSanitizerStore';
import { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import { sanitizers } from '../logic/SanitizerLocalController';
import type { ReplyCode } from '../logic/SanitizerMessage';
import { SanitizerReturnCode } from '../logic/SanitizerReturnCode';
import type { SettingStore } from './SettingStore';

/** Milliseconds after which the user hears that the sanitizer has not taken it. */
const PATIENCE = 5000;

/**
 * What is switched on a sanitizer at once: `send` gets 1 for on and 0 for off. The sanitizer may do it
 * after everybody has stopped waiting, and then it counts all the same.
 */
export function deviceSwitch(
  store: SettingStore,
  code: ReplyCode,
  send: (on: number) => Operation<unknown>,
  options: AnswerOptions = { isShown: true },
): Setting<boolean> {
  let wanted: boolean | undefined;
  const setting = new Setting<boolean>(store, {
    change(on) {
      wanted = on;
      const failure = strings('sanitizerAutoCleanSettingPage.settingFailedMeg');
      return store.command(() => send(Number(on)), code, failure, {
        patience: PATIENCE,
        ...options,
      });
    },
  });
  store.addListener(EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA, (message) => {
    const isDone = message.cmd === code && message.data.retCode === SanitizerReturnCode.SUCCESS;
    const isOwn = sanitizers().isCurrentManagementDevMessage(message);
    if (isDone && isOwn && wanted !== undefined) {
      setting.confirm(wanted);
    }
  });
  return setting;
}
