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
import { formatRecordTitle } from './formatRecordTitle';
import { HttpVideoImage } from './HttpVideoImage';
import { MediaType, type PressedMedia } from './PressedMedia';
import { isLateUpload, recordStyle } from './recordStyle';

interface DeviceDynamicCellProps {
  item: DeviceDynamicRecord;
  /** The lock's configuration, which contains the rotation of its camera. */
  configInfo?: unknown;
  /** Adds the date, for lists without date headings. */
  withDay?: boolean;
  imagePress: (pressed: PressedMedia) => void;
  /** Called to assign an unknown building key of a BJ6 lock to a lock user. */
  bj6BindPress: () => void;
}

/** A record of a General lock, with the camera's picture if there is one. */
export function DeviceDynamicCell(props: DeviceDynamicCellProps) {
  const { item, bj6BindPress } = props;
  const { name, authKeyInfo } = item;
  const appearance = recordStyle(item);
  const weight = appearance.isBold && styles.bold;
  const icon = getGeneralLockDeviceDynamicIcon(item);
  return (
    <View style={styles.row}>
      <View
        // The suffix 14 makes the color 8 % opaque.
        style={[styles.icon, icon && { backgroundColor: `${icon.color}14` }]}
      >
        {icon && <Icon {...icon} size={24} />}
      </View>
      <View style={styles.texts}>
        {!!name && (
          <View style={styles.nameLine}>
            <Text numberOfLines={3} style={[styles.name, weight, { color: appearance.nameColor }]}>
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
        <Text style={[styles.line, weight, { color: appearance.lineColor }]}>
          {timeAndTitle(item, props.withDay)}
        </Text>
      </View>
      <Media {...props} />
    </View>
  );
}

const timeAndTitle = ({ time, title }: DeviceDynamicRecord, withDay = false) =>
  `${(withDay ? getAllTime : getHourTime)(time * 1000)} ${formatRecordTitle(title)}`;

function Media({ item, configInfo, imagePress }: DeviceDynamicCellProps) {
  const { imageUrl = '', videoUrl = '', isDisplayPay } = item;
  if (!imageUrl && !videoUrl) {
    return null;
  }
  const press = (type: PressedMedia['viewerParams']['type'], viewerUrl: string) =>
    imagePress({
      isDisplayPay,
      transform: snapRotation(configInfo),
      viewerParams: { viewerUrl, type, keyDisplayName: item.name, time: timeAndTitle(item) },
    });
  const label = item.name || formatRecordTitle(item.title);
  // The cloud no longer has the picture.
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
      // Resets the component for another picture.
      key={`${imageUrl} ${videoUrl}`}
      imageUrl={imageUrl}
      videoUrl={videoUrl}
      uploadSnapshotParams={snapshotTarget(item)}
      configInfo={configInfo}
      label={label}
      style={styles.picture}
      onPress={(hasVideo) =>
        hasVideo ? press(MediaType.VIDEO, videoUrl) : press(MediaType.PICTURE, imageUrl)
      }
    />
  );
}

/** `type` of an uploaded picture that belongs to a record. */
const RECORD_PICTURE = 1;

/**
 * Identifies the record for the upload of its picture: if the lock's picture is missing, `HttpVideoImage`
 * uploads the first frame of the video. Undefined for alarms from notifications.
 */
function snapshotTarget({ deviceId, id, ctime }: DeviceDynamicRecord) {
  return deviceId !== undefined && id !== undefined && ctime !== undefined
    ? { type: RECORD_PICTURE, deviceId, id, ctime }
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
