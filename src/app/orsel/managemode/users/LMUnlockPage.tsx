import { Page } from '@components/Page';
import { getHourTime } from '@orsel/foundation/utils/DateTimeUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import { TimeLine } from '@orsel/framework/widgets/TimeLine';
import { inChinese } from '@orsel/i18n/inChinese';
import { observer } from 'mobx-react';
import { LogRow } from '../LogRow';
import { LMUnlockPageStore } from './LMUnlockPageStore';

/** Shows the log that is stored on the lock. */
@observer
export class LMUnlockPage extends BaseComponent<LMUnlockPageStore, ScreenProps<'unlockPage'>> {
  constructor(props: ScreenProps<'unlockPage'>) {
    super(props, new LMUnlockPageStore());
  }

  protected override header() {
    const { records, clear } = this.store;
    const isEmpty = records.rows.length === 0;
    return {
      headerRight: () => <HeaderButton title="清空" disabled={isEmpty} onPress={clear} />,
    };
  }

  override render() {
    const { supportWearKey } = this.props.params;
    return (
      <Page fill>
        <PagedListView
          list={this.store.records}
          renderRow={(log, previous) => (
            <TimeLine isInChinese time={log.time} previous={previous?.time}>
              <LogRow log={log} time={getHourTime(log.time)} supportWearKey={supportWearKey} />
            </TimeLine>
          )}
          empty={{ icon: 'receiptTextOutline', text: '无门锁日志' }}
          endText={inChinese.endOfList}
        />
      </Page>
    );
  }
}
