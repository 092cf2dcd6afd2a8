/*
 * Lets the user type the name and password of a Wi-Fi network and hands them to the `join`
 * callback from the route parameters. The form widget edits the store's `entry`, and the footer
 * button runs `finish`, which checks the name, closes the screen and then calls `join`. The page
 * sends no command itself.
 */
import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { WifiEntry, WifiForm } from '@orsel/framework/widgets/WifiForm';
import { strings } from '@orsel/i18n/strings';
import { SettingStore } from '../../settings/SettingStore';
import { OPEN_NETWORK, SECURED_NETWORK } from './network';

class SanitizerWiFiSetPageStore extends SettingStore {
  readonly name = 'SanitizerWiFiSetPageStore';
  /** `join` requires Bluetooth, because the accessory loses the cloud when it changes its network. */
  protected override readonly worksOverCloud = false;
  readonly entry = new WifiEntry();
}

/** A form for a hidden Wi-Fi network, or for one that the accessory hasn't found. */
export class SanitizerWiFiSetPage extends BaseComponent<
  SanitizerWiFiSetPageStore,
  ScreenProps<'sanitizerWiFiSetPage'>
> {
  constructor(props: ScreenProps<'sanitizerWiFiSetPage'>) {
    super(props, new SanitizerWiFiSetPageStore());
  }

  private readonly finish = () => {
    const { name: hotSpotName, password: hotSpotPwd } = this.store.entry;
    // The password isn't checked, because an open network has none.
    if (hotSpotName === '') {
      this.showHUDMessage(strings('sanitizerWiFiSetPage.networkNameInputPlaceholder'));
      return;
    }
    // The page closes before `join` is called and doesn't wait for its result, so a failure to
    // join can't keep the user on this form.
    this.goBack();
    // The password decides `authMode`: 'Attic' with 'attic-88' gives 1, and with an empty password
    // 0.
    this.props.params.join({
      hotSpotName,
      hotSpotPwd,
      authMode: hotSpotPwd ? SECURED_NETWORK : OPEN_NETWORK,
    });
  };

  override render() {
    return (
      <Page footer={<Button title={strings('common.completeTxt')} onPress={this.finish} />}>
        <WifiForm
          entry={this.store.entry}
          namePlaceholder={strings('sanitizerWiFiSetPage.networkNameInputPlaceholder')}
          passwordPlaceholder={strings('sanitizerWiFiSetPage.passwordInputPlaceholder')}
        />
      </Page>
    );
  }
}
