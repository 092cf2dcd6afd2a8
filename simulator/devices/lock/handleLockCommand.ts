import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockCommands } from './commands/Commands';
import { firmware } from './commands/firmware';
import { keyEnrolment } from './commands/keyEnrolment';
import { keys } from './commands/keys';
import { log } from './commands/log';
import { network } from './commands/network';
import { systemCommands } from './commands/system';
import { users } from './commands/users';
import { concatFields, u16 } from './fields';
import type { Lock } from './Lock';
import { LockError } from './LockError';

const commands: LockCommands = {
  ...users,
  ...keys,
  ...keyEnrolment,
  ...systemCommands,
  ...network,
  ...firmware,
  ...log,
};

const allowedWithoutPassword: readonly number[] = [
  ble.BLE_P_CMD_SYS_CONFIG_REQ,
  ble.BLE_P_CMD_PASS_VERIFY_REQ,
  ble.BLE_P_CMD_POWER_OFF_REQ,
  ble.BLE_P_CMD_HEART_BEAT_RET,
  ble.BLE_CMD_DEVICE_INFO_REQ,
];

/** The phone expects no answer to these commands, not even an error. */
const commandsWithoutAnswer: readonly number[] = [
  ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_RET,
  ble.BLE_P_CMD_KEY_ADD_ABORT,
  ble.BLE_P_CMD_POWER_OFF_REQ,
  ble.BLE_P_CMD_HEART_BEAT_RET,
  ble.BLE_CMD_USER_FPM_REG_GUIDE_RET,
  ble.BLE_CMD_USER_KEY_ID_RET,
  ble.BLE_CMD_REQ_GET_CERT_RET,
];

export function handleLockCommand(lock: Lock, command: number, payload: Buffer) {
  if (lock.faults.silent) {
    return;
  }
  lock.enqueue(() => {
    const answer = runCommand(lock, command, payload);
    if (answer && !commandsWithoutAnswer.includes(command)) {
      lock.send(command + 1, answer);
    }
  });
}

function runCommand(lock: Lock, command: number, payload: Buffer): Buffer | undefined {
  const { refuse } = lock.faults;
  try {
    if (refuse && !commandsWithoutAnswer.includes(command)) {
      lock.faults = { ...lock.faults, refuse: undefined };
      throw new LockError(refuse);
    }
    const isFirstPassword = command === ble.BLE_P_CMD_ADMIN_SET_PASSWORD_REQ && !lock.adminPassword;
    if (!lock.isVerified && !allowedWithoutPassword.includes(command) && !isFirstPassword) {
      throw new LockError('BLE_INVALID_ADMIN_PWD');
    }
    const handler = commands[command];
    if (!handler) {
      throw new Error('unknown command');
    }
    return handler(lock, payload);
  } catch (error) {
    if (error instanceof LockError) {
      return toErrorAnswer(command, payload, error);
    }
    const text = `Command ${command}: ${error instanceof Error ? error.message : error}`;
    lock.world.events.add({ kind: 'trouble', title: 'Unexpected command to the lock', text });
    return toErrorAnswer(command, payload, new LockError('BLE_ERR_BIZ_KEY_DATA_INVALID'));
  }
}

/**
 * An error answer to `BLE_P_CMD_SET_PARAM_REQ` contains the ID of the setting, so that the app knows which
 * switch to reset.
 */
function toErrorAnswer(command: number, payload: Buffer, { code }: LockError): Buffer {
  const settingId =
    command === ble.BLE_P_CMD_SET_PARAM_REQ ? payload.subarray(0, 1) : Buffer.alloc(0);
  return concatFields(u16(code), settingId);
}
