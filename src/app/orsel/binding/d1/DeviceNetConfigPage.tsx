import { LiveText } from '@components/LiveText';
import { Page } from '@components/Page';
import { Steps } from '@components/Steps';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import type { ScreenProps } from '@orsel/framework/routes';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { DeviceNetConfigPageStore } from './DeviceNetConfigPageStore';
import { SetupComponent } from './SetupComponent';

const JOINING_STEP = 2;
const STEP_COUNT = 4;

const joiningTitles = {
  joining: '设备连接 Wi-Fi 网络中...',
  done: '设备连接 Wi-Fi 网络成功',
  failed: '设备连接 Wi-Fi 网络失败',
  notInAccount: '设备添加到账号失败',
} as const;

const hints = {
  joining: '等待时间较长，请确认手机可以上网、门锁在 Wi-Fi 信号范围内。',
  failed: '请退出，让门锁重新进入配网状态后再试一次。',
  notInAccount:
    '门锁已联网，但未能添加到您的账号。如果其他账号添加过此门锁，请先在该账号中删除，并将门锁恢复出厂设置后重新配网。',
  done: undefined,
} as const;

/** Sends a D1 lock its keys and the Wi-Fi password, then adds the lock to the account. */
@observer
export class DeviceNetConfigPage extends SetupComponent<
  DeviceNetConfigPageStore,
  ScreenProps<'deviceNetConfig'>
> {
  constructor(props: ScreenProps<'deviceNetConfig'>) {
    super(props, new DeviceNetConfigPageStore(props.params));
  }

  protected override header(): StackNavigationOptions {
    return { headerLeft: () => <HeaderBackButton onPress={this.leave} /> };
  }

  protected override cancelSetup(): void {
    if (this.store.state === 'done') {
      // Cancelling the setup on the lock would delete the keys that the account now uses.
      this.resetMainPage();
    } else {
      super.cancelSetup();
    }
  }

  override render() {
    const { state, isSlow } = this.store;
    const hasFailed = state === 'failed' || state === 'notInAccount';
    const hint = hasFailed || isSlow ? hints[state] : undefined;
    return (
      <Page backgroundColor={COLOR.COLOR_WHITE}>
        <Text role="heading" style={textStyles.title}>
          请等待设备连接到指定的 Wi-Fi 网络
        </Text>
        <Text style={textStyles.detail}>配网过程中请勿退出应用或关闭电源</Text>
        <Steps
          titles={[
            '手机连接到设备成功',
            'Wi-Fi 信息传送给设备成功',
            joiningTitles[state],
            '完成！',
          ]}
          current={state === 'done' ? STEP_COUNT : JOINING_STEP}
          hasFailed={hasFailed}
        />
        {hint !== undefined && <LiveText style={textStyles.body}>{hint}</LiveText>}
      </Page>
    );
  }
}
