import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { WifiEntry, WifiForm } from '@orsel/framework/widgets/WifiForm';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { OPEN, SECURED } from './isSecured';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    wiFiSet: { choose: (network: LockHotspot) => unknown };
  }
}

class LMWiFiSetPageStore extends ManagedLockStore {
  readonly name = 'LMWiFiSetPageStore';
  readonly entry = new WifiEntry();
}

/** Form for a network that is hidden or that the lock hasn't found. */
export class LMWiFiSetPage extends BaseComponent<LMWiFiSetPageStore, ScreenProps<'wiFiSet'>> {
  constructor(props: ScreenProps<'wiFiSet'>) {
    super(props, new LMWiFiSetPageStore());
  }

  private readonly finish = () => {
    const { name, password } = this.store.entry;
    if (name === '') {
      this.showHUDMessage('请输入网络名称');
      return;
    }
    // `choose` opens its popups on the previous screen.
    this.goBack();
    this.props.params.choose({
      hotSpotName: name,
      hotSpotPwd: password,
      authMode: password ? SECURED : OPEN,
    });
  };

  override render() {
    return (
      <Page footer={<Button title="完成" onPress={this.finish} />}>
        <WifiForm
          entry={this.store.entry}
          namePlaceholder="请输入网络名称"
          passwordPlaceholder="请输入连接密码"
        />
      </Page>
    );
  }
}
