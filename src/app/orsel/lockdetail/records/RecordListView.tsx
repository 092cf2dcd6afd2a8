import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { PagedList } from '@orsel/framework/widgets/PagedList';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { DayHeading } from './DayHeading';
import type { GeneralLockDeviceDynamicPageStore } from './GeneralLockDeviceDynamicPageStore';
import { GeneralLockRecordRow } from './GeneralLockRecordRow';

interface RecordListViewProps {
  screen: BaseComponent<GeneralLockDeviceDynamicPageStore>;
  list: PagedList<DeviceDynamicRecord>;
  emptyText: string;
  endText?: string;
}

/** The records, newest first, on a time line that names each day. */
export const RecordListView = memo(function RecordListView(props: RecordListViewProps) {
  const { screen, list, emptyText, endText } = props;
  const { store } = screen;
  return (
    <PagedListView
      list={list}
      renderRow={(record, previous) => (
        <View style={styles.place}>
          <View style={styles.timeLine} />
          <DayHeading record={record} previous={previous} />
          <View style={styles.row}>
            <GeneralLockRecordRow
              screen={screen}
              lockInfo={store.lockInfo}
              record={record}
              records={() => list.rows}
              configInfo={store.configInfo}
            />
          </View>
        </View>
      )}
      empty={<Text style={styles.empty}>{emptyText}</Text>}
      endText={endText}
    />
  );
});

const styles = StyleSheet.create({
  place: { paddingLeft: 16, paddingRight: 16 },
  timeLine: {
    position: 'absolute',
    left: 20.5,
    top: 0,
    bottom: 0,
    width: 1,
    backgroundColor: COLOR.COLOR_D8D8D8,
  },
  row: {
    marginLeft: 20,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: COLOR.COLOR_EAEAEA,
  },
  empty: { fontSize: 17, lineHeight: 24, textAlign: 'center', color: COLOR.COLOR_929292 },
});
