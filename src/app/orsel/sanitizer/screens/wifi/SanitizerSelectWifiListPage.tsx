/*
 * Shows the network that the accessory uses or last tried, the networks in its range and an entry
 * for adding one by hand. The page holds no state: taps go to the store, which asks for passwords,
 * sends the commands and reports the results. The form for a manual entry gets a function of this
 * store as a parameter, so joining is handled here as well. As long as `networks` is undefined, a
 * view shows that the list is loading or has failed; an empty array is a finished search and shows
 * neither.
 */
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { StateView } from '@orsel/framework/widgets/StateView';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { AvailableNetwork } from '../../logic/records/wifiNetworks';
import { SanitizerSelectWifiListPageStore } from './SanitizerSelectWifiListPageStore';
import { signalIcon } from './signalIcon';

/**
 * Connects the sanitizer's accessory to a Wi-Fi network. The user can then control the sanitizer through the
 * cloud.
 */
@observer
export class SanitizerSelectWifiListPage extends BaseComponent<
  SanitizerSelectWifiListPageStore,
  ScreenProps<'sanitizerSelectWifiListPage'>
> {
  constructor(props: ScreenProps<'sanitizerSelectWifiListPage'>) {
    super(props, new SanitizerSelectWifiListPageStore(props.params));
  }

  private readonly openForm = () => {
    // The store binds this method, so the form can call it without the store.
    const { joinHiddenNetwork: join } = this.store;
    this.navigate('sanitizerWiFiSetPage', { join });
  };

  /**
   * The store sorts the networks by signal strength, strongest first. A tap joins an open network
   * directly and asks for a password otherwise.
   */
  private readonly renderNetwork = (network: AvailableNetwork, index: number) => (
    <NormalTextCell
      // Several networks may have the same name.
      key={`${index} ${network.hotSpotName}`}
      title={network.hotSpotName}
      rightIcon={() => <Icon name={signalIcon(network)} />}
      onClick={() => this.store.choose(network)}
    />
  );

  override render() {
    // After a failed refresh the store keeps the previous `networks`, so the failure view appears
    // only if there was no list before. `current` stays visible without the check mark when
    // joining fails, and a tap on it asks for the password again.
    const { current, isConnected, networks, hasFailed, refresh, rejoin } = this.store;
    return (
      <Page onRefresh={refresh}>
        <CellGroup>
          <NormalTextCell title="WLAN" content={strings('sanitizerWiFiListPage.openedTip')} />
          {current?.hotSpotName && (
            <NormalTextCell
              title={current.hotSpotName}
              leftIcon={() =>
                isConnected && (
                  <Icon
                    name="check"
                    color={COLOR.COLOR_2550F7}
                    label={strings('sanitizerDeviceDetailPage.connectStatusConnected')}
                  />
                )
              }
              onClick={rejoin}
            />
          )}
        </CellGroup>
        <CellGroup title={strings('sanitizerWiFiListPage.selectWifi')}>
          {networks?.map(this.renderNetwork)}
          <NormalTextCell
            title={strings('sanitizerWiFiListPage.manualAddWifiTitle')}
            showEntryIcon
            onClick={this.openForm}
          />
        </CellGroup>
        {!networks && <StateView state={hasFailed ? 'failed' : 'loading'} onRetry={refresh} />}
      </Page>
    );
  }
}
