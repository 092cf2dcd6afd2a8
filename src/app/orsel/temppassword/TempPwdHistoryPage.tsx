import { CardList } from '@components/CardList';
import { Page } from '@components/Page';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/chrome/HeaderButton';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { LoadedView } from '@orsel/framework/widgets/LoadedView';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { PasswordRow } from './PasswordRow';
import { TempPwdHistoryPageStore } from './TempPwdHistoryPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** `clear`: the screen's own, for its header. */
    tempPwdHistory: { lockInfo: CardDeviceInfoModel; clear?: () => Promise<void> };
  }
}

/** The temporary passwords that this phone has made for a lock. */
@observer
export class TempPwdHistoryPage extends BaseComponent<
  TempPwdHistoryPageStore,
  ScreenProps<'tempPwdHistory'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({ clear }: ParamsOf<'tempPwdHistory'>): StackNavigationOptions {
    return {
      headerRight: () => <HeaderButton title="清空" onPress={clear} />,
    };
  }

  constructor(props: ScreenProps<'tempPwdHistory'>) {
    super(props, new TempPwdHistoryPageStore(props.params.lockInfo));
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.props.navigation.setParams({ clear: this.store.clear });
  }

  override render() {
    const { store } = this;
    const nothing = { icon: 'keyVariant', text: '暂无临时开锁密码' } as const;
    return (
      <Page fill>
        <LoadedView of={store.passwords} empty={nothing}>
          {(rows) => (
            <CardList
              rows={rows}
              keyOf={({ id }) => id}
              renderRow={(row) => <PasswordRow row={row} store={store} />}
            />
          )}
        </LoadedView>
      </Page>
    );
  }
}
