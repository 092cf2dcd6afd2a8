import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { Setting } from '@orsel/framework/Setting';
import { strings } from '@orsel/i18n/strings';
import type { LockParameter, LockSettings } from '@orsel/lockchannel/dataBLE';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { joining } from './network/networkJoin';

type SwitchField = Exclude<keyof LockSettings, 'hotspot' | 'sysVolume'>;
type IsTaken = (code: number) => boolean;

const withoutFault: IsTaken = (code) => code === 0;

/** For whoever has left: the screens show what has been done, but not what was asked for and refused. */
export const unlessDone = (isDone: boolean): string | undefined =>
  isDone ? undefined : strings('done.earlier', { end: strings('errorMessage.optError') });

const tells = (lock: LockSettings | undefined, settings: LockSettings) =>
  Object.entries(settings).every(([field, value]) => lock?.[field as keyof LockSettings] === value);

/** Has the lock take a parameter, and tells whether it did. The screen shows that it is on its way. */
export async function setParameter(
  store: ManagedLockStore,
  id: LockParameter,
  settings: LockSettings,
  isTaken = withoutFault,
): Promise<boolean> {
  if (!store.isAtItsLock) {
    return false;
  }
  const answer = await store.askToChange(
    () => managedSettings().sendUpdateLockSound(id, settings),
    ble.BLE_P_CMD_SET_PARAM_RET,
    {
      parameter: id,
      isShown: true,
      done: ({ retCode }) => unlessDone(isTaken(retCode)),
      proof: () =>
        tells(store.lock, settings) ? { data: { retCode: 0, paramID: id } } : undefined,
      // It may answer only once it is on its network.
      ...(id === ble.BLE_P_ACTION_PARAM_ID_NETWORK_ENABLED && { patience: joining.patience }),
    },
  );
  return answer !== undefined && isTaken(answer.retCode);
}

/**
 * A switch of the lock. Its record holds what the lock has confirmed, and nothing else. `isTaken` is for
 * one that the lock also answers with how it went on from there.
 */
export const lockSwitch = (
  store: ManagedLockStore,
  id: LockParameter,
  field: SwitchField,
  isTaken?: IsTaken,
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
    change: (value) => setParameter(store, id, { [field]: value }, isTaken),
  });
