import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import type { LockParameter, LockSettings } from '@orsel/lockchannel/dataBLE';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { networkJoin } from './network/networkJoin';

type SwitchField = Exclude<keyof LockSettings, 'hotspot' | 'sysVolume'>;
type IsAccepted = (code: number) => boolean;

const isSuccessCode: IsAccepted = (code) => code === 0;

/** For whoever has left: the screens show what has been done, but not what was asked for and refused. */
export const failureMessage = (isDone: boolean): string | undefined =>
  isDone ? undefined : strings('done.earlier', { end: strings('errorMessage.optError') });

const hasSettings = (lock: LockSettings | undefined, settings: LockSettings) =>
  Object.entries(settings).every(([field, value]) => lock?.[field as keyof LockSettings] === value);

/** Has the lock take a parameter, and tells whether it did. The screen shows that it is on its way. */
export async function setParameter(
  store: ManagedLockStore,
  id: LockParameter,
  settings: LockSettings,
  isAccepted = isSuccessCode,
): Promise<boolean> {
  if (!store.isSameLock) {
    return false;
  }
  const answer = await store.sendChange(
    () => managedSettings().sendUpdateLockSound(id, settings),
    ble.BLE_P_CMD_SET_PARAM_RET,
    {
      parameter: id,
      hasOwnIndicator: true,
      messageIfUserLeft: ({ retCode }) => failureMessage(isAccepted(retCode)),
      recoverAnswer: () =>
        hasSettings(store.lock, settings) ? { data: { retCode: 0, paramID: id } } : undefined,
      // It may answer only once it is on its network.
      ...(id === ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED && { timeoutMs: networkJoin.timeoutMs }),
    },
  );
  return answer !== undefined && isAccepted(answer.retCode);
}

/**
 * A switch of the lock. Its record holds what the lock has confirmed, and nothing else. `isTaken` is for
 * one that the lock also answers with how it went on from there.
 */
export const lockSwitch = (
  store: ManagedLockStore,
  id: LockParameter,
  field: SwitchField,
  isAccepted?: IsAccepted,
) =>
  new Setting<boolean>(store, {
    confirmed: {
      get: () => store.lock?.[field],
      set: (value) => {
        if (store.lock) {
          store.lock[field] = value;
        }
      },
    },
    change: (value) => setParameter(store, id, { [field]: value }, isAccepted),
  });
