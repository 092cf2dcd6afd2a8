import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { observer } from 'mobx-react';
import { LMLockAboutPageStore } from './LMLockAboutPageStore';

@observer
export class LMLockAboutPage extends BaseComponent<LMLockAboutPageStore, ScreenProps<'lockAbout'>> {
  constructor(props: ScreenProps<'lockAbout'>) {
    super(props, new LMLockAboutPageStore());
  }

  protected override header() {
    const { isCloudIconVisible, tapIcon } = this.store;
    return {
      headerRight: () => (
        <Touchable label="版本" onPress={tapIcon}>
          <Icon
            name="cloudOutline"
            // Hidden function for technicians: the icon is white on white until it has been tapped several
            // times.
            color={isCloudIconVisible ? COLOR.COLOR_333333 : COLOR.COLOR_WHITE}
          />
        </Touchable>
      ),
    };
  }

  override render() {
    const { store } = this;
    const { lock } = store;
    const model = managedLock().deviceProfile?.DeviceModel;
    const hasNewFirmware = tolvinLocks().isNewVersionF8Lock();
    return (
      <Page
        footer={
          <>
            <Button kind="danger" title="清除用户数据" onPress={store.clearUsers} />
            <Button kind="danger" title="恢复出厂固件" onPress={store.restoreFirmware} />
          </>
        }
      >
        <CellGroup>
          <NormalTextCell
            title="型号"
            content={lock && (model || `${CONSTANT.APP_DEVELOPER.BRAND_NAME}锁`)}
          />
          <NormalTextCell title="序列号" content={lock?.lockSn} />
          {hasNewFirmware ? (
            <NormalTextCell
              title="版本"
              content="检测到新版本"
              contentColor={COLOR.COLOR_DA1111}
              showEntryIcon
              onClick={() => this.navigate('lockVersion')}
            />
          ) : (
            <NormalTextCell title="版本" content={lock?.currentVersion} />
          )}
        </CellGroup>
      </Page>
    );
  }
}
