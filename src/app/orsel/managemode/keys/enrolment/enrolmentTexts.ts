import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import type { SelectedKeyKind } from '@orsel/lockchannel/keyKinds';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';

interface EnrolmentTexts {
  status: string;
  hint?: string;
}

export function enrolmentTexts(
  kind: SelectedKeyKind,
  keyTypeName: string,
  step: number,
): EnrolmentTexts {
  if (kind === ble.SELECT_AUTH_FINGER) {
    return {
      status: step === 0 ? '正在检测...' : '正在录入指纹...',
      hint: '请将手指放在指纹识别器上，听到语音提示后移开。',
    };
  }
  const isWallet = kind === ble.SELECT_HUAWEI_PAY;
  const hints = isWallet ? walletHints(keyTypeName) : cardHints(keyTypeName);
  return { status: '正在检测...', hint: hints[step] };
}

/** One hint per step. The last one stays until the next screen opens. */
const cardHints = (name: string): readonly string[] => {
  const found = `检测到${name}，正在读取信息，请不要将卡片移开！`;
  return [`请将${name}紧贴门外刷卡区`, found, found];
};

const walletHints = (name: string): readonly string[] => {
  const found = `已发现支持${name}的设备，\n正在授权，请稍候…`;
  return [
    `请在华为手机钱包选择${CONSTANT.APP_DEVELOPER.BRAND_NAME}锁门卡进行配对，并将手机NFC区紧贴门锁刷卡区`,
    found,
    found,
  ];
};
