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

/**
 * Message for a user who has left the screen: "Your earlier request: …". A success needs none, because other
 * screens show the new value.
 */
export const failureMessageUnless = (isSuccess: boolean): string | undefined =>
  isSuccess ? undefined : strings('done.earlier', { end: strings('errorMessage.optError') });

const hasSettings = (lock: LockSettings | undefined, settings: LockSettings) =>
  Object.entries(settings).every(([field, value]) => lock?.[field as keyof LockSettings] === value);

/** Changes a setting on the lock. Resolves to true if the lock accepts it. */
export async function setParameter(
  store: ManagedLockStore,
  id: LockParameter,
  settings: LockSettings,
  isAccepted = isSuccessCode,
): Promise<boolean> {
  // If the user now manages another lock, that lock must not get this change.
  if (!store.isSameLock) {
    return false;
  }
  const answer = await store.sendChange(
    // Sends any parameter, not only the sound.
    () => managedSettings().sendUpdateLockSound(id, settings),
    ble.BLE_P_CMD_SET_PARAM_RET,
    {
      parameter: id,
      hasOwnIndicator: true,
      messageIfUserLeft: ({ retCode }) => failureMessageUnless(isAccepted(retCode)),
      recoverAnswer: () =>
        hasSettings(store.lock, settings) ? { data: { retCode: 0, paramID: id } } : undefined,
      // After Wi-Fi is turned on, the lock joins its network before it answers.
      ...(id === ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED && { timeoutMs: networkJoin.timeoutMs }),
    },
  );
  return answer !== undefined && isAccepted(answer.retCode);
}

/** A switch for a setting of the lock. */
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
