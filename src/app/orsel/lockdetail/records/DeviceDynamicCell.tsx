import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { getAllTime, getHourTime } from '@orsel/foundation/utils/DateTimeUtils';
import { getGeneralLockDeviceDynamicIcon } from '@orsel/framework/widgets/activityIcon';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { strings } from '@orsel/i18n/strings';
import { Pressable, StyleSheet, View } from 'react-native';
import { snapRotation } from '../viewers/snapRotation';
import { BindingBadge } from './BindingBadge';
import { HttpVideoImage } from './HttpVideoImage';
import { MediaType, type PressedMedia } from './PressedMedia';
import { isLateUpload, recordStyle } from './recordStyle';
import { recordTitle } from './recordTitle';

interface DeviceDynamicCellProps {
  item: DeviceDynamicRecord;
  /** The lock's configuration; it tells how the camera is mounted. */
  configInfo?: unknown;
  /** No heading above it names the day. */
  withDay?: boolean;
  imagePress: (pressed: PressedMedia) => void;
  bj6BindPress: () => void;
}

/** One thing that happened at a General lock: who, when and what, and what the camera saw. */
export function DeviceDynamicCell(props: DeviceDynamicCellProps) {
  const { item, bj6BindPress } = props;
  const { name, authKeyInfo } = item;
  const look = recordStyle(item);
  const weight = look.isBold && styles.bold;
  const icon = getGeneralLockDeviceDynamicIcon(item);
  return (
    <View style={styles.row}>
      <View style={[styles.icon, icon && { backgroundColor: `${icon.color}14` }]}>
        {icon && <Icon {...icon} size={24} />}
      </View>
      <View style={styles.texts}>
        {!!name && (
          <View style={styles.nameLine}>
            <Text numberOfLines={3} style={[styles.name, weight, { color: look.nameColor }]}>
              {name}
            </Text>
            {isLateUpload(item) && (
              <Text style={styles.tag}>
                {strings('lockDynamicPage.warningRecordRetroactiveUploadTagTitle')}
              </Text>
            )}
            {authKeyInfo && (
              <BindingBadge isBinding={authKeyInfo.isBinding} onPress={bj6BindPress} />
            )}
          </View>
        )}
        <Text style={[styles.line, weight, { color: look.lineColor }]}>
          {timeLine(item, props.withDay)}
        </Text>
      </View>
      <Media {...props} />
    </View>
  );
}

const timeLine = ({ time, title }: DeviceDynamicRecord, withDay = false) =>
  `${(withDay ? getAllTime : getHourTime)(time * 1000)} ${recordTitle(title)}`;

function Media({ item, configInfo, imagePress }: DeviceDynamicCellProps) {
  const { imageUrl = '', videoUrl = '', isDisplayPay } = item;
  if (!imageUrl && !videoUrl) {
    return null;
  }
  const press = (type: PressedMedia['viewerParams']['type'], viewerUrl: string) =>
    imagePress({
      isDisplayPay,
      transform: snapRotation(configInfo),
      viewerParams: { viewerUrl, type, keyDisplayName: item.name, time: timeLine(item) },
    });
  const label = item.name || recordTitle(item.title);
  if (item.isExpiredImage) {
    return (
      <Pressable
        role="button"
        aria-label={label}
        onPress={() => press(MediaType.PICTURE, imageUrl)}
        style={styles.expired}
      >
        <Icon name="cloudOffOutline" size={30} color={COLOR.COLOR_B4B4B4} />
      </Pressable>
    );
  }
  return (
    <HttpVideoImage
      // Another picture begins from the start.
      key={`${imageUrl} ${videoUrl}`}
      imageUrl={imageUrl}
      videoUrl={videoUrl}
      uploadSnapshotParams={placeOfSnapshot(item)}
      configInfo={configInfo}
      label={label}
      style={styles.picture}
      onPress={(hasVideo) =>
        hasVideo ? press(MediaType.VIDEO, videoUrl) : press(MediaType.PICTURE, imageUrl)
      }
    />
  );
}

const PICTURE_OF_RECORD = 1;

/** The cloud's own row. An alarm that came with a notification has none. */
function placeOfSnapshot({ deviceId, id, ctime }: DeviceDynamicRecord) {
  return deviceId !== undefined && id !== undefined && ctime !== undefined
    ? { type: PICTURE_OF_RECORD, deviceId, id, ctime }
    : undefined;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 65, paddingVertical: 8 },
  icon: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, gap: 2 },
  nameLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
  line: { fontSize: 15, lineHeight: 21 },
  bold: { fontWeight: 'bold' },
  tag: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 4,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 15,
    color: COLOR.COLOR_999999,
    backgroundColor: COLOR.COLOR_F0F0F0,
  },
  picture: { width: 40, height: 50 },
  expired: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
