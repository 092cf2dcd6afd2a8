import { CellList } from '@components/CellList';
import { Page } from '@components/Page';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { observer } from 'mobx-react';
import { PasswordRow } from './PasswordRow';
import { TempPwdHistoryPageStore } from './TempPwdHistoryPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    tempPwdHistory: { lockInfo: CardDeviceInfoModel };
  }
}

/** Temporary passwords that were created on this phone for a lock. */
@observer
export class TempPwdHistoryPage extends BaseComponent<
  TempPwdHistoryPageStore,
  ScreenProps<'tempPwdHistory'>
> {
  constructor(props: ScreenProps<'tempPwdHistory'>) {
    super(props, new TempPwdHistoryPageStore(props.params.lockInfo));
  }

  protected override header() {
    const { passwords, clear } = this.store;
    const isEmpty = !passwords.value?.length;
    return {
      headerRight: () => <HeaderButton title="清空" disabled={isEmpty} onPress={clear} />,
    };
  }

  override render() {
    const { store } = this;
    const emptyState = { icon: 'keyVariant', text: '暂无临时开锁密码' } as const;
    return (
      <Page fill>
        <LoadableView data={store.passwords} empty={emptyState}>
          {(rows) => (
            <CellList
              rows={rows}
              keyOf={({ id }) => id}
              renderRow={(row) => <PasswordRow row={row} store={store} />}
            />
          )}
        </LoadableView>
      </Page>
    );
  }
}
