import type { SuspensionState } from '@orsel/framework/lock/suspensionState';
import { inChinese } from '@orsel/i18n/inChinese';
import type { SuspensionTexts } from '../suspend/Suspension';

interface KeyAction {
  /** State of the key, shown after the key's name. */
  readonly label?: string;
  readonly button: string;
}

export const keyActions: Readonly<Record<SuspensionState, KeyAction>> = {
  active: { button: '禁用' },
  paused: { label: '（已禁用）', button: '启用' },
  resuming: { label: '（等待门锁启用中）', button: '撤销启用' },
  pausing: { label: '（等待门锁禁用中）', button: '撤销禁用' },
};

export function keyTexts(keyTypeName: string): SuspensionTexts {
  const canBtnTxt = inChinese.cancel;
  const confirmButtons = { canBtnTxt, confirmBtnTxt: inChinese.confirm };
  const undoButtons = { canBtnTxt, confirmBtnTxt: '立即撤销' };
  return {
    confirmations: {
      active: {
        ...confirmButtons,
        headerTitle: `禁用${keyTypeName}`,
        content: `${keyTypeName}禁用后，无法开启门锁，是否确定禁用该${keyTypeName}？\n\n该操作将在两小时内生效`,
      },
      paused: {
        ...confirmButtons,
        headerTitle: `启用${keyTypeName}`,
        content: `${keyTypeName}启用后，能够开启门锁，是否确定启用该${keyTypeName}？\n\n该操作将在两小时内生效`,
      },
      resuming: {
        ...undoButtons,
        headerTitle: '撤销启用',
        content: `撤销后，该${keyTypeName}将立即恢复为禁用状态，是否撤销启用？`,
      },
      pausing: {
        ...undoButtons,
        headerTitle: '撤销禁用',
        content: `撤销后，该${keyTypeName}将立即恢复为启用状态，是否撤销禁用？`,
      },
    },
    passwordPromptTitle: '请输入门锁管理密码',
    cancelled: { resuming: '撤销启用成功', pausing: '撤销禁用成功' },
    requestedByOtherUser: {
      headerTitle: '操作失败',
      content: '此次操作由其他用户提交，您无权进行撤销。',
      confirmBtnTxt: inChinese.confirm,
    },
  };
}
