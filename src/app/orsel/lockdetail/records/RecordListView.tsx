import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { PagedList } from '@orsel/framework/widgets/PagedList';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import { TimeLine } from '@orsel/framework/widgets/TimeLine';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { memo } from 'react';
import type { GeneralLockDeviceDynamicPageStore } from './GeneralLockDeviceDynamicPageStore';
import { GeneralLockRecordRow } from './GeneralLockRecordRow';

interface RecordListViewProps {
  screen: BaseComponent<GeneralLockDeviceDynamicPageStore>;
  list: PagedList<DeviceDynamicRecord>;
  emptyText: string;
  endText?: string;
}

/** Records on a timeline with date headings, newest first. */
export const RecordListView = memo(function RecordListView(props: RecordListViewProps) {
  const { screen, list, emptyText, endText } = props;
  const { store } = screen;
  return (
    <PagedListView
      list={list}
      renderRow={(record, previous) => (
        <TimeLine time={record.time * 1000} previous={previous && previous.time * 1000}>
          <GeneralLockRecordRow
            screen={screen}
            lockInfo={store.lockInfo}
            record={record}
            records={() => list.rows}
            configInfo={store.configInfo}
          />
        </TimeLine>
      )}
      empty={{ icon: 'receiptTextOutline', text: emptyText }}
      endText={endText}
    />
  );
});
