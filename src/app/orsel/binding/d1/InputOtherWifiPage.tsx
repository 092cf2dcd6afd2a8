import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { WifiEntry, WifiForm } from '@orsel/framework/widgets/WifiForm';
import { faultOfLength, faultOfWifiName } from '@orsel/framework/widgets/wifiValidation';
import { goOnWith } from './continueSetup';
import { SetupComponent } from './SetupComponent';
import { NetworkWords } from './WifiRequirements';

class InputOtherWifiPageStore extends BasePageStore {
  readonly name = 'InputOtherWifiPageStore';
  readonly entry = new WifiEntry();

  readonly goOn = (): void => {
    const { name: SSID, password: pwd } = this.entry;
    const fault = faultOfWifiName(SSID) ?? faultOfLength(pwd);
    if (fault) {
      this.pageView.showHUDMessage(fault);
    } else {
      // The lock goes by the password.
      goOnWith({ SSID, pwd, authMode: 0 }, this.pageView);
    }
  };
}

/** For a home network that the lock didn't list. */
export class InputOtherWifiPage extends SetupComponent<InputOtherWifiPageStore> {
  constructor(props: ScreenProps) {
    super(props, new InputOtherWifiPageStore());
  }

  override render() {
    const { entry, goOn } = this.store;
    return (
      <Page foot={<Button title="下一步" onPress={goOn} />}>
        <NetworkWords title="输入设备要连接的 Wi-Fi ⽹络" />
        <WifiForm
          entry={entry}
          namePlaceholder="请输入 Wi-Fi 名称"
          passwordPlaceholder="请输入 Wi-Fi 密码"
        />
      </Page>
    );
  }
}
