import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { isSanitizer } from '@orsel/devices/cardKinds';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { cloudOf } from '@orsel/generallock/lockCloud';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import { runInAction } from 'mobx';

/** Renames a device in its cloud and in `card`, which all screens of the device share. */
export async function renameDevice(card: CardDeviceInfoModel, name: string): Operation<unknown> {
  const outcome = await (isSanitizer(card)
    ? sanitizers().setDeviceDisplayName(card.sn, card.deviceModel, name)
    : cloudOf(card).rename(name));
  if (!outcome.failure) {
    runInAction(() => {
      card.name = name;
    });
  }
  return outcome;
}
