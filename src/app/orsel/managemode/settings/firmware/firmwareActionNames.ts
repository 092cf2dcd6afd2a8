import type { FirmwareAction } from '../../routes';

export const firmwareActionNames: Readonly<Record<FirmwareAction, string>> = {
  restore: '恢复',
  upgrade: '升级',
  update: '更新',
};
