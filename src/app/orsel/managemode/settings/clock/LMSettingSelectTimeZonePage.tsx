import { OptionGroup } from '@components/OptionGroup';
import { Page } from '@components/Page';
import { HeaderButton } from '@orsel/framework/chrome/HeaderButton';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { LMSettingSelectTimeZonePageStore } from './LMSettingSelectTimeZonePageStore';
import { timeZones } from './timeZones';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** The screen's own, for its header. */
    settingSelectTimeZone: { submit?: () => Promise<void> };
  }
}

@observer
export class LMSettingSelectTimeZonePage extends ManagedLockComponent<
  LMSettingSelectTimeZonePageStore,
  ScreenProps<'settingSelectTimeZone'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({ submit }: ParamsOf<'settingSelectTimeZone'>): StackNavigationOptions {
    return { headerRight: () => <HeaderButton title="确定" onPress={submit} /> };
  }

  constructor(props: ScreenProps<'settingSelectTimeZone'>) {
    super(props, new LMSettingSelectTimeZonePageStore());
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.props.navigation.setParams({ submit: this.store.submit });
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
