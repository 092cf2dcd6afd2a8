/*
 * Shows a switch for each remotely changeable setting of a lock. The store picks the switches from
 * the lock's feature profile when it is constructed, while their values are loaded from the cloud
 * and can be refreshed by the user. A change isn't final when it is sent: the title marks it as
 * pending until the lock has dealt with it, and the subtitle tells if it had no effect.
 */
import { CellGroup } from '@components/CellGroup';
import { Page } from '@components/Page';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { FeatureItem } from '@orsel/devices/profiles/FeaturesProfile';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import type { ScreenProps } from '@orsel/framework/routes';
import type { Setting } from '@orsel/framework/Setting';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { StateView } from '@orsel/framework/widgets/StateView';
import { observer } from 'mobx-react';
import { RemoteSetLockPageStore } from './RemoteSetLockPageStore';
import { isCameraSetting, settingName } from './remoteSetting';

/**
 * Adds the route's parameters to the shared `RouteParams`, which lets
 * `ScreenProps<'remoteSetLock'>` type them.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    remoteSetLock: { lockInfo: CardDeviceInfoModel };
  }
}

/** Changes settings of a lock remotely. */
@observer
export class RemoteSetLockPage extends BaseComponent<
  RemoteSetLockPageStore,
  ScreenProps<'remoteSetLock'>
> {
  constructor(props: ScreenProps<'remoteSetLock'>) {
    super(props, new RemoteSetLockPageStore(props.params.lockInfo));
  }

  override render() {
    const { switches, states } = this.store;
    // The list of switches doesn't depend on loading, so an empty one means that the model offers
    // none, not that data is still to come.
    if (switches.length === 0) {
      return <StateView state="empty" icon="cogOutline" text="该门锁暂无可远程设置的项目" />;
    }
    return (
      <Page header={<StaleDataBanner data={states} />} onRefresh={states.refresh}>
        <LoadableView data={states}>
          {() => (
            <CellGroup>
              {switches.map(({ item, setting }) => (
                <SettingSwitch
                  key={item.Code}
                  title={
                    setting.isPending ? `${settingName(item)}（等待门锁处理中）` : settingName(item)
                  }
                  subTitle={settingNote(item, setting)}
                  setting={setting}
                />
              ))}
            </CellGroup>
          )}
        </LoadableView>
      </Page>
    );
  }
}

/**
 * A failed change takes precedence over the battery note, so a camera setting shows the note again
 * only once `hasFailed` is false.
 */
function settingNote(item: FeatureItem, { hasFailed }: Setting<boolean>) {
  if (hasFailed) {
    return '修改未生效';
  }
  return isCameraSetting(item) ? '启用后会缩短门锁续航时间' : undefined;
}
