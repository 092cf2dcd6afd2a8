import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { InfoRow } from '@orsel/framework/information/InfoRow';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { deviceInfo, makerInfo } from './deviceInfo';
import { LockInfoPageStore } from './LockInfoPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    lockInfo: { lockInfo: CardDeviceInfoModel };
  }
}

/** Name, firmware and manufacturer of a lock, with buttons to manage or delete it. */
@observer
export class LockInfoPage extends BaseComponent<LockInfoPageStore, ScreenProps<'lockInfo'>> {
  constructor(props: ScreenProps<'lockInfo'>) {
    super(props, new LockInfoPageStore(props.params.lockInfo));
  }

  private readonly openRemoteSettings = () => {
    const { card } = this.store;
    if (card.isLowBattery()) {
      this.showWarnPopup({
        headerTitle: '无法远程设置',
        content: '门锁电量过低，请及时充电',
        confirmBtnTxt: '我知道了',
      });
    } else {
      this.navigate('remoteSetLock', { lockInfo: card });
    }
  };

  private readonly openManagementMode = () => {
    const { card, profile: deviceProfile } = this.store;
    const hasHotspot = deviceProfile?.AddMethod === 'TLKeyboardSoftAP';
    // Without `isSelectLock`, these screens open the management mode instead of adding a lock.
    this.replace(hasHotspot ? 'wifiLockBindGuidePage' : 'bondF8Lock', {
      lockSn: card.lockSn,
      selectLockDetail: card,
      deviceProfile,
    });
  };

  private openInfoList(headerTitle: string, infoList: readonly InfoRow[]) {
    this.navigate('deviceInfoTool', { headerTitle, infoList });
  }

  override render() {
    const { canOpenManagementMode, deleteLock } = this.store;
    return (
      <Page
        footer={
          <>
            {canOpenManagementMode && (
              <Button kind="quiet" title="进入门锁管理模式" onPress={this.openManagementMode} />
            )}
            <Button kind="danger" title="删除门锁" onPress={deleteLock} />
          </>
        }
      >
        {this.renderRows()}
      </Page>
    );
  }

  private renderRows() {
    const { card, profile, newVersion, canSetRemotely, rename } = this.store;
    const maker = profile ? makerInfo(profile) : [];
    const manual = profile?.ProductManualURL;
    return (
      <CellGroup>
        <NormalTextCell title="设备名称" content={card.name} showEntryIcon onClick={rename} />
        {canSetRemotely && (
          <NormalTextCell title="远程设置" showEntryIcon onClick={this.openRemoteSettings} />
        )}
        <NormalTextCell
          title="设备信息"
          showNotice={newVersion !== undefined}
          showEntryIcon
          onClick={() => this.openInfoList('设备信息', deviceInfo(card, profile, newVersion))}
        />
        {maker.length > 0 && (
          <NormalTextCell
            title="厂商信息"
            showEntryIcon
            onClick={() => this.openInfoList('厂商信息', maker)}
          />
        )}
        {manual && (
          <NormalTextCell
            title="使用说明"
            showEntryIcon
            onClick={() => cards().openBrowser(manual)}
          />
        )}
      </CellGroup>
    );
  }
}
