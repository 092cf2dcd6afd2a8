import { Page } from '@components/Page';
import { getHourTime } from '@orsel/foundation/utils/DateTimeUtils';
import { HeaderButton } from '@orsel/framework/chrome/HeaderButton';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import { TimeLine } from '@orsel/framework/widgets/TimeLine';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { LogRow } from '../LogRow';
import { LMUnlockPageStore } from './LMUnlockPageStore';

@observer
export class LMUnlockPage extends ManagedLockComponent<
  LMUnlockPageStore,
  ScreenProps<'unlockPage'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({ clear }: ParamsOf<'unlockPage'>): StackNavigationOptions {
    return { headerRight: () => <HeaderButton title="清空" onPress={clear} /> };
  }

  constructor(props: ScreenProps<'unlockPage'>) {
    super(props, new LMUnlockPageStore());
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.props.navigation.setParams({ clear: this.store.clear });
  }

  override render() {
    const { supportWearKey } = this.props.params;
    return (
      <Page fill>
        <PagedListView
          list={this.store.records}
          renderRow={(log, previous) => (
            <TimeLine time={log.time} previous={previous?.time}>
              <LogRow log={log} time={getHourTime(log.time)} supportWearKey={supportWearKey} />
            </TimeLine>
          )}
          empty={{ icon: 'receiptTextOutline', text: '无门锁日志' }}
        />
      </Page>
    );
  }
}
