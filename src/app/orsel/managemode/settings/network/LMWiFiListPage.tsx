/*
 * Shows the lock's Wi-Fi switch, its current network and the networks it has found, and passes
 * taps on to the store. The page keeps no state of its own: as an observer, it renders again when
 * the switch, the scan or the connection changes in the store. Scanning starts in the store once
 * the page has mounted, so the first render may have no networks yet.
 */
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { StateView } from '@orsel/framework/widgets/StateView';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { observer } from 'mobx-react';
import { isManagedOnHotspot } from '../../isManagedOnHotspot';
import { LMWiFiListPageStore } from './LMWiFiListPageStore';
import { signalIcon } from './signalIcon';
import { WifiLockLMWiFiListPageStore } from './WifiLockLMWiFiListPageStore';

@observer
export class LMWiFiListPage extends BaseComponent<LMWiFiListPageStore, ScreenProps<'WiFiList'>> {
  constructor(props: ScreenProps<'WiFiList'>) {
    // Chosen once per page instance. Both stores offer the same members, so the rendering below
    // needn't know how the lock is managed.
    super(
      props,
      isManagedOnHotspot() ? new WifiLockLMWiFiListPageStore() : new LMWiFiListPageStore(),
    );
  }

  override render() {
    const { store } = this;
    // Undefined while there is no lock, which counts as off: no pull to refresh, no networks, just
    // the hint to turn Wi-Fi on.
    const isOn = store.lock?.wifiEnable;
    return (
      <Page onRefresh={isOn ? store.scan : undefined}>
        <CellGroup>
          <SettingSwitch title="WLAN" setting={store.wifi} />
          {isOn &&
            store.currentNetwork &&
            this.renderNetwork(store.currentNetwork, store.isConnected)}
        </CellGroup>
        {isOn ? (
          this.renderNetworks()
        ) : (
          <StateView
            state="empty"
            icon="wifiOff"
            text={
              '网络连接未开启\n强烈建议您开启网络连接，否则您无法实时查看门锁状态或进行远程开锁操作。'
            }
          />
        )}
      </Page>
    );
  }

  private renderNetworks() {
    // Taking `scan` and `choose` off the store works only because both are bound to it. `choose`
    // also goes to the page for entering a network by hand, so that both ways end in the same
    // join.
    const { networkScan, scan, choose } = this.store;
    return (
      <>
        <CellGroup title="选取网络">
          {networkScan.networks?.map((network) => this.renderNetwork(network))}
          <NormalTextCell
            title={routeTable.wiFiSet.title}
            showEntryIcon
            onClick={() => this.navigate('wiFiSet', { choose })}
          />
        </CellGroup>
        {!networkScan.networks && (
          <StateView state={networkScan.hasFailed ? 'failed' : 'loading'} onRetry={scan} />
        )}
      </>
    );
  }

  /**
   * Also draws the current network above the list, where a scan may show it a second time. Only
   * the upper row passes `isConnected`, so the check mark never appears in the list.
   */
  private renderNetwork(network: LockHotspot, isConnected = false) {
    return (
      <NormalTextCell
        key={network.hotSpotName}
        title={network.hotSpotName}
        leftIcon={() =>
          isConnected && <Icon name="check" color={COLOR.COLOR_2550F7} label="已连接" />
        }
        rightIcon={() => <Icon name={signalIcon(network)} />}
        onClick={() => this.store.choose(network)}
      />
    );
  }
}
