import { OptionGroup } from '@components/OptionGroup';
import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { observer } from 'mobx-react';
import { LMSettingSelectTimeZonePageStore } from './LMSettingSelectTimeZonePageStore';
import { timeZones } from './timeZones';

@observer
export class LMSettingSelectTimeZonePage extends BaseComponent<
  LMSettingSelectTimeZonePageStore,
  ScreenProps<'settingSelectTimeZone'>
> {
  constructor(props: ScreenProps<'settingSelectTimeZone'>) {
    super(props, new LMSettingSelectTimeZonePageStore());
  }

  protected override header() {
    return {
      headerRight: () => <HeaderButton title={inChinese.confirm} onPress={this.store.submit} />,
    };
  }

  override render() {
    const { chosen, choose } = this.store;
    return (
      <Page>
        <OptionGroup<number> options={timeZones} selected={chosen} onSelect={choose} />
      </Page>
    );
  }
}
