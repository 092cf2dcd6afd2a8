import type { FirmwareAction } from '../../routes';

/** `upgrade` and `update` are the same action. The lock determines which word the app shows. */
export const firmwareActionNames: Readonly<Record<FirmwareAction, string>> = {
  restore: '恢复',
  upgrade: '升级',
  update: '更新',
};
