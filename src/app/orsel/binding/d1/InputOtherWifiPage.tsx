import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { WifiEntry, WifiForm } from '@orsel/framework/widgets/WifiForm';
import {
  validateWifiName,
  validateWifiPasswordMaxLength,
} from '@orsel/framework/widgets/wifiValidation';
import { continueSetup } from './continueSetup';
import { SetupComponent } from './SetupComponent';
import { WifiRequirements } from './WifiRequirements';

class InputOtherWifiPageStore extends BasePageStore {
  readonly name = 'InputOtherWifiPageStore';
  readonly entry = new WifiEntry();

  readonly submit = (): void => {
    const { name: SSID, password: pwd } = this.entry;
    const error = validateWifiName(SSID) ?? validateWifiPasswordMaxLength(pwd);
    if (error) {
      this.pageView.showHUDMessage(error);
    } else {
      // The real `authMode` is unknown.
      continueSetup({ SSID, pwd, authMode: 0 }, this.pageView);
    }
  };
}

/** For a home network that the lock didn't find. */
export class InputOtherWifiPage extends SetupComponent<InputOtherWifiPageStore> {
  constructor(props: ScreenProps) {
    super(props, new InputOtherWifiPageStore());
  }

  override render() {
    const { entry, submit } = this.store;
    return (
      <Page footer={<Button title="下一步" onPress={submit} />}>
        <WifiRequirements title="输入设备要连接的 Wi-Fi ⽹络" />
        <WifiForm
          entry={entry}
          namePlaceholder="请输入 Wi-Fi 名称"
          passwordPlaceholder="请输入 Wi-Fi 密码"
        />
      </Page>
    );
  }
}
