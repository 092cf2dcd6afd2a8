import { ResultScreen } from '@components/ResultScreen';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import type { ScreenProps } from '@orsel/framework/routes';
import { StateView } from '@orsel/framework/widgets/StateView';
import { observer } from 'mobx-react';
import { AskingComponent } from '../../AskingComponent';
import { AuthPhoneResultPageStore } from './AuthPhoneResultPageStore';

interface Outcome {
  isGood?: boolean;
  title: string;
  text?: string;
  /** The answers to the question in the text: to manage the lock, or to leave it. */
  answers?: readonly [manage: string, leave: string];
}

const failed = '门锁添加失败';

const outcomes: Readonly<Record<number, Outcome | undefined>> = {
  0: {
    isGood: true,
    title: '门锁添加成功',
    text: '门锁添加成功，\n是否继续添加授权？',
    answers: ['确定', '取消'],
  },
  [BleErrorCode.BLE_ERR_BIZ_KEY_ALREADY_EXISTS]: {
    isGood: true,
    title: '当前门锁已存在',
    text: '门锁已存在，\n是否进入管理模式？',
    answers: ['是', '否'],
  },
  [BleErrorCode.BLE_ERR_BIZ_KEY_FULL]: {
    title: failed,
    text: '钥匙数量已达到上限，\n是否继续管理门锁？',
    answers: ['是', '否'],
  },
  [BleErrorCode.BLE_ERR_BIZ_NO_KEY_OR_FINGER_FOUND]: { title: failed, text: '未检测到手机' },
};

/** Whether this phone opens the lock now, and the way on from there. */
@observer
export class AuthPhoneResultPage extends AskingComponent<
  AuthPhoneResultPageStore,
  ScreenProps<'authPhoneResult'>
> {
  constructor(props: ScreenProps<'authPhoneResult'>) {
    super(props, new AuthPhoneResultPageStore(props.params));
  }

  /** There is nothing to lose any more. */
  protected readonly leave = () => this.store.exitManage();

  protected override onBackKey(): void {
    // The question wants an answer.
  }

  private readonly manage = () => {
    const { deviceProfile } = this.props.params;
    this.replace('cardManageHomePage', { deviceProfile });
  };

  override render() {
    const { isGood, title, text, answers } = outcomes[this.props.params.retCode] ?? {
      title: failed,
    };
    const { report } = this.store;
    return (
      <ResultScreen
        kind={isGood ? 'success' : 'failure'}
        title={title}
        text={text}
        buttons={
          answers
            ? [
                { title: answers[0], onPress: this.manage },
                { title: answers[1], onPress: this.leave },
              ]
            : [{ title: '确定', onPress: this.leave }]
        }
      >
        {report.state === 'failed' && (
          <StateView state="failed" text="您的账号中还没有这把门锁" onRetry={report.load} />
        )}
        {report.value === 'waiting' && (
          <Text style={[textStyles.detail, centred]}>手机联网后，门锁会出现在您的账号中。</Text>
        )}
      </ResultScreen>
    );
  }
}

const centred = { textAlign: 'center' } as const;
