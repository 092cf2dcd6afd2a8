import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { LMSettingDatePageStore } from './LMSettingDatePageStore';

@observer
export class LMSettingDatePage extends BaseComponent<LMSettingDatePageStore> {
  constructor(props: ScreenProps) {
    super(props, new LMSettingDatePageStore());
  }

  override render() {
    const { lock, zone, isAutomatic, clock, chooseDay, chooseTime } = this.store;
    const isReadOnly = isAutomatic || !lock;
    return (
      <Page>
        <CellGroup>
          <NormalTextCell
            title={routeTable.settingSelectTimeZone.title}
            subTitle={zone}
            showEntryIcon
            onClick={() => this.navigate('settingSelectTimeZone')}
          />
        </CellGroup>
        <CellGroup title={isAutomatic ? '使用网络上的时间' : undefined}>
          <NormalTextCell
            title="日期设置"
            content={clock.day}
            disabled={isReadOnly}
            onClick={chooseDay}
          />
          <NormalTextCell
            title="时间设置"
            content={clock.time}
            disabled={isReadOnly}
            onClick={chooseTime}
          />
        </CellGroup>
      </Page>
    );
  }
}
