import { D1RecordRow } from '@orsel/framework/records/D1RecordRow';
import { TolvinRecordRow } from '@orsel/framework/records/TolvinRecordRow';
import {
  isD1Record,
  isDynamicRecord,
  LAST_RECORD_COUNT,
  type LockRecord,
} from '@orsel/generallock/lockCloud';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { ContainerProps } from '../ContainerProps';
import type { LockDetailPageStore } from '../LockDetailPageStore';
import { GeneralLockRecordRow } from '../records/GeneralLockRecordRow';
import { RecordCard } from './RecordCard';

/** The lock's latest records. */
export const LogContainer = observer(function LogContainer({ store, container }: ContainerProps) {
  return (
    <RecordCard
      // `getLocalizedField` would prefer the untranslated `Desc` to the default title.
      title={container[`Desc_${getCurrentLocal()}`] || defaultTitle(store)}
      more={{
        title: strings('lockDetailPage.unlockRecordMoreTitle'),
        hasNews: store.showWarningRecordMask,
        onPress: () => store.openRecords(),
      }}
      empty={{
        picture: container.Icon,
        text: strings('lockDetailPage.unlockRecordNoRecordTitle'),
      }}
      reservedRows={LAST_RECORD_COUNT}
      hasFailed={store.haveRecordsFailed}
      onRetry={() => store.getLastRecord()}
      rows={store.unLockLastInfo?.map((record) => (
        <RecordRow key={record.md5Value} store={store} record={record} />
      ))}
    />
  );
});

/** The titles for locks without `hasDeviceDynamic` are always in Chinese. */
function defaultTitle({ hasDeviceDynamic, isD1 }: LockDetailPageStore): string {
  if (hasDeviceDynamic) {
    return strings('lockDynamicPage.headerTitle');
  }
  return isD1 ? '门锁日志' : '开锁记录';
}

interface RecordRowProps {
  store: LockDetailPageStore;
  record: LockRecord;
}

function RecordRow({ store, record }: RecordRowProps) {
  if (isDynamicRecord(record)) {
    return (
      <GeneralLockRecordRow
        screen={store.pageView}
        lockInfo={store.lockInfo}
        record={record}
        records={() => store.unLockLastInfo?.filter(isDynamicRecord) ?? []}
        configInfo={store.configInfo}
        withDay
      />
    );
  }
  return isD1Record(record) ? (
    <D1RecordRow screen={store.pageView} record={record} />
  ) : (
    <TolvinRecordRow record={record} card={store.lockInfo} />
  );
}
