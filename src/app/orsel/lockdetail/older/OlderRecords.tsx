import { Base64Image } from '@components/Base64Image';
import { Icon } from '@components/Icon';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { locks } from '@orsel/foundation/constants/locks';
import { D1RecordRow } from '@orsel/framework/records/D1RecordRow';
import { TolvinRecordRow } from '@orsel/framework/records/TolvinRecordRow';
import { UnlockRow } from '@orsel/framework/records/UnlockRow';
import { getGeneralLockDeviceDynamicIcon } from '@orsel/framework/widgets/activityIcon';
import type { LockRecord, TolvinRecord } from '@orsel/generallock/lockCloud';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { RecordCard } from '../lastrecords/RecordCard';
import { type LockDeviceDetailPageStore, VISIBLE_RECORD_COUNT } from './LockDeviceDetailPageStore';

const titles: Readonly<Record<string, string | undefined>> = {
  [locks.LOCK_ARCHITECTURE_TYPE.D1]: '门锁日志',
  [locks.LOCK_ARCHITECTURE_TYPE.General]: '设备动态',
};

interface OlderRecordsProps {
  store: LockDeviceDetailPageStore;
  container: Container;
}

/** The latest records on the older version of the lock's screen. */
export const OlderRecords = observer(function OlderRecords(props: OlderRecordsProps) {
  const { store, container } = props;
  return (
    <RecordCard
      title={titles[store.lockInfo.architectureType] ?? '开锁记录'}
      more={{
        title: '更多',
        hasNews: store.showWarningRecordMask,
        onPress: () => store.openRecords(),
      }}
      empty={{ picture: container.Icon, text: '暂无记录' }}
      reservedRows={VISIBLE_RECORD_COUNT}
      hasFailed={store.haveRecordsFailed}
      onRetry={() => store.onRefreshHandle(false)}
      rows={store.unLockLastInfo?.map((record) => (
        <RecordRow key={record.md5Value} store={store} record={record} />
      ))}
    />
  );
});

interface RecordRowProps<ShownRecord> {
  store: LockDeviceDetailPageStore;
  record: ShownRecord;
}

function RecordRow({ store, record }: RecordRowProps<LockRecord>) {
  if ('openTime' in record) {
    return <D1RecordRow screen={store.pageView} record={record} />;
  }
  if ('recordType' in record) {
    const icon = getGeneralLockDeviceDynamicIcon(record);
    return (
      <UnlockRow
        picture={<View style={styles.icon}>{icon && <Icon {...icon} />}</View>}
        name={record.name}
        time={record.time * 1000}
        method={record.title}
      />
    );
  }
  return (
    <TolvinRecordRow record={record} card={store.lockInfo}>
      {record.imageUrl && <Photo store={store} record={record} />}
    </TolvinRecordRow>
  );
}

/** A photo, or the preview picture of a video. Videos can't be opened, because this screen has no player. */
function Photo({ store, record }: RecordRowProps<TolvinRecord>) {
  const { imageUrl = '', videoUrl, keyDisplayName } = record;
  // `false`: without a rotation.
  const open = () => store.pageView.showBigPicView(imageUrl, false);
  return (
    <View>
      <Base64Image
        imageUrl={imageUrl}
        label={keyDisplayName}
        style={styles.photo}
        onPress={videoUrl ? undefined : open}
      />
      {videoUrl && (
        <View style={[StyleSheet.absoluteFill, styles.video]}>
          <Icon name="play" color={COLOR.COLOR_WHITE} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  icon: { width: 40, alignItems: 'center' },
  photo: { width: 40, height: 50 },
  video: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.4)',
    pointerEvents: 'none',
  },
});
