import { ResultScreen } from '@components/ResultScreen';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { ScreenProps } from '@orsel/framework/routes';
import { StateView } from '@orsel/framework/widgets/StateView';
import { inChinese } from '@orsel/i18n/inChinese';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { observer } from 'mobx-react';
import { CustomBackComponent } from '../../CustomBackComponent';
import { isManagedOnHotspot } from '../../isManagedOnHotspot';
import { firstPasswordPrompt } from '../../settings/firstPasswordPrompt';
import { AuthPhoneResultPageStore } from './AuthPhoneResultPageStore';

interface ResultContent {
  isSuccess?: boolean;
  title: string;
  text?: string;
  answers?: readonly [manage: string, leave: string];
}

const failedTitle = '门锁添加失败';
/** Only for iPhones, where the app can't disconnect from the lock's hotspot itself. */
const homeWifiHint = '请在手机设置中连回家里的 Wi-Fi。\n';

const results: Readonly<Record<number, ResultContent | undefined>> = {
  0: {
    isSuccess: true,
    title: '门锁添加成功',
    text: '是否继续添加授权？',
    answers: [inChinese.confirm, inChinese.cancel],
  },
  [BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS]: {
    isSuccess: true,
    title: '当前门锁已存在',
    text: '是否进入管理模式？',
    answers: ['是', '否'],
  },
  [BleErrorCode.BLE_ERR_BIZ_KEY_FULL]: {
    title: failedTitle,
    text: '钥匙数量已达到上限，\n是否继续管理门锁？',
    answers: ['是', '否'],
  },
  [BleErrorCode.BLE_ERR_BIZ_NO_KEY_OR_FINGER_FOUND]: { title: failedTitle, text: '未检测到手机' },
};

/** Shows whether this phone was added as a key, and offers to manage the lock. */
@observer
export class AuthPhoneResultPage extends CustomBackComponent<
  AuthPhoneResultPageStore,
  ScreenProps<'authPhoneResult'>
> {
  constructor(props: ScreenProps<'authPhoneResult'>) {
    super(props, new AuthPhoneResultPageStore(props.params));
  }

  private hasPrompted = false;

  /** Asks the owner once to replace the factory password before leaving. */
  protected readonly leave = () => {
    if (this.hasPrompted || !managedLock().hasFactoryPassword) {
      this.store.exitManage();
      return;
    }
    this.hasPrompted = true;
    const openPasswordPage = () => this.navigate('setAdminPwd', { hasBack: true });
    this.showWarnPopup(firstPasswordPrompt(openPasswordPage));
  };

  protected override onBackKey(): void {
    // Does nothing, because the user has to choose a button.
  }

  private readonly manage = () => {
    const { deviceProfile } = this.props.params;
    this.replace('cardManageHomePage', { deviceProfile });
  };

  override render() {
    const { isSuccess, title, text, answers } = results[this.props.params.retCode] ?? {
      title: failedTitle,
    };
    const { cloudReport } = this.store;
    return (
      <ResultScreen
        kind={isSuccess ? 'success' : 'failure'}
        title={title}
        text={text}
        buttons={
          answers
            ? [
                { title: answers[0], onPress: this.manage },
                { title: answers[1], onPress: this.leave },
              ]
            : [{ title: inChinese.confirm, onPress: this.leave }]
        }
      >
        {cloudReport.state === 'failed' && (
          <StateView state="failed" text="您的账号中还没有这把门锁" onRetry={cloudReport.load} />
        )}
        {cloudReport.value === 'waiting' && (
          <Text style={[textStyles.detail, centred]}>
            {isiOS() && isManagedOnHotspot() && homeWifiHint}
            手机联网后，门锁会出现在您的账号中。
          </Text>
        )}
      </ResultScreen>
    );
  }
}

const centred = { textAlign: 'center' } as const;
