import { Page } from '@components/Page';
import { Tabs } from '@components/Tabs';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { D1RecordRow } from '@orsel/framework/records/D1RecordRow';
import type { ScreenProps } from '@orsel/framework/routes';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import { Pager } from '@orsel/framework/widgets/Pager';
import { TimeLine } from '@orsel/framework/widgets/TimeLine';
import { inChinese } from '@orsel/i18n/inChinese';
import { observer } from 'mobx-react';
import { AlarmRow } from './AlarmRow';
import { D1UnlockRecordPageStore } from './D1UnlockRecordPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    d1UnlockRecord: {
      lockInfo: CardDeviceInfoModel;
      /** True if there are alarms that the user hasn't seen. */
      hasUnread?: boolean;
    };
  }
}

/** Unlock records and alarms of a D1 lock. */
@observer
export class D1UnlockRecordPage extends BaseComponent<
  D1UnlockRecordPageStore,
  ScreenProps<'d1UnlockRecord'>
> {
  constructor(props: ScreenProps<'d1UnlockRecord'>) {
    super(props, new D1UnlockRecordPageStore(props.params));
  }

  private readonly renderUnlocks = () => (
    <PagedListView
      list={this.store.unlocks}
      renderRow={(record, previous) => (
        <TimeLine
          time={record.openTime * 1000}
          previous={previous && previous.openTime * 1000}
          isInChinese
        >
          <D1RecordRow record={record} screen={this} isInFullList />
        </TimeLine>
      )}
      empty={{ icon: 'receiptTextOutline', text: '暂无开锁记录' }}
      endText={inChinese.endOfList}
    />
  );

  private readonly renderAlarms = () => (
    <PagedListView
      list={this.store.alarms}
      renderRow={(alarm, previous) => (
        <TimeLine
          time={alarm.triggerTime * 1000}
          previous={previous && previous.triggerTime * 1000}
          isInChinese
        >
          <AlarmRow alarm={alarm} screen={this} />
        </TimeLine>
      )}
      empty={{ icon: 'receiptTextOutline', text: '暂无报警记录' }}
      endText={inChinese.endOfList}
    />
  );

  override render() {
    const { tab, selectTab, showUnreadMark } = this.store;
    return (
      <Page
        fill
        backgroundColor={COLOR.COLOR_WHITE}
        header={
          <Tabs
            underlined
            tabs={[{ title: '普通记录' }, { title: '报警记录', hasBadge: showUnreadMark }]}
            selectedIndex={tab}
            onSelect={selectTab}
          />
        }
      >
        <Pager index={tab} pages={[this.renderUnlocks, this.renderAlarms]} />
      </Page>
    );
  }
}
