import { CellGroup } from '@components/CellGroup';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { SettingPicker, SettingSwitch } from '@orsel/framework/widgets/SettingCells';
import { inChinese } from '@orsel/i18n/inChinese';
import { LMLockSoundSettingPageStore, volumes } from './LMLockSoundSettingPageStore';

export class LMLockSoundSettingPage extends BaseComponent<LMLockSoundSettingPageStore> {
  constructor(props: ScreenProps) {
    super(props, new LMLockSoundSettingPageStore());
  }

  override render() {
    const { store } = this;
    return (
      <Page>
        <CellGroup>
          <SettingSwitch title="开锁提示音" subTitle="通过声音提示开锁结果" setting={store.sound} />
          {store.hasFeature('DoorCloseCheck') && (
            <SettingSwitch
              title="虚掩报警"
              subTitle="发现门锁虚掩时进行报警"
              setting={store.closeCheck}
            />
          )}
          {store.hasFeature('ChangeVolume') && (
            <SettingPicker
              title="音量调节"
              subTitle="调整门锁音量大小"
              pickerTitle="请选择音量大小"
              cancelText={inChinese.cancel}
              confirmText={inChinese.confirm}
              options={volumes}
              setting={store.volume}
              screen={this}
            />
          )}
        </CellGroup>
      </Page>
    );
  }
}
