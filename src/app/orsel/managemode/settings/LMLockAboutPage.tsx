import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { LMLockAboutPageStore } from './LMLockAboutPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** The screen's own, for its header. */
    lockAbout: { onTapIcon?: () => void; hasLookedForFirmware?: boolean };
  }
}

@observer
export class LMLockAboutPage extends ManagedLockComponent<
  LMLockAboutPageStore,
  ScreenProps<'lockAbout'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions(params: ParamsOf<'lockAbout'>): StackNavigationOptions {
    const { onTapIcon, hasLookedForFirmware } = params;
    return {
      headerRight: () => (
        <Touchable onPress={() => onTapIcon?.()}>
          <Icon
            name="cloudOutline"
            // Only who knows of it finds it.
            color={hasLookedForFirmware ? COLOR.COLOR_333333 : COLOR.COLOR_WHITE}
          />
        </Touchable>
      ),
    };
  }

  constructor(props: ScreenProps<'lockAbout'>) {
    super(props, new LMLockAboutPageStore());
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const { navigation } = this.props;
    navigation.setParams({
      onTapIcon: () => {
        if (this.store.tapIcon()) {
          navigation.setParams({ hasLookedForFirmware: true });
        }
      },
    });
  }

  override render() {
    const { store } = this;
    const { lock } = store;
    const model = BleMessageController.getInstance().deviceProfile?.DeviceModel;
    const hasNews = LocalManagerController.getInstance().isNewVersionF8Lock();
    return (
      <Page
        foot={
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
          {hasNews ? (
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
