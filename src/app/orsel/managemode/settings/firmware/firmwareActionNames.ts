import type { FirmwareWork } from '../../routes';

/** How the user reads it. */
export const firmwareWords: Readonly<Record<FirmwareWork, string>> = {
  restore: '恢复',
  upgrade: '升级',
  update: '更新',
};
