import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { ADMINISTRATOR } from '@orsel/framework/lock/appUser';
import { toImageViewerParams, toVideoViewerParams } from '@orsel/framework/lock/viewerRecords';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import { strings } from '@orsel/i18n/strings';
import { DeviceDynamicCell } from './DeviceDynamicCell';
import { MediaType, type PressedMedia } from './PressedMedia';

interface GeneralLockRecordRowProps {
  screen: BaseComponent;
  lockInfo: CardDeviceInfoModel;
  record: DeviceDynamicRecord;
  /** All records of the list. In the viewers, the user can swipe through them. */
  records: () => readonly DeviceDynamicRecord[];
  /** The lock's configuration, which contains the rotation of its camera. */
  configInfo?: unknown;
  /** Adds the date, for lists without date headings. */
  withDay?: boolean;
}

/**
 * Row for a record of a General lock. Opens the record's picture or video, and lets the administrator assign
 * an unknown building key to a lock user.
 */
export function GeneralLockRecordRow(props: GeneralLockRecordRowProps) {
  return (
    <DeviceDynamicCell
      item={props.record}
      configInfo={props.configInfo}
      withDay={props.withDay}
      imagePress={(pressed) => openMedia(props, pressed)}
      bj6BindPress={() => bindKey(props)}
    />
  );
}

function openMedia(row: GeneralLockRecordRowProps, pressed: PressedMedia) {
  const { screen, lockInfo, record, configInfo } = row;
  const records = row.records();
  const { isDisplayPay, transform: rotation, viewerParams } = pressed;
  if (isDisplayPay) {
    screen.navigate('cloudStorageExpiredReminderPage', { lockInfo, record, transform: rotation });
  } else if (viewerParams.type === MediaType.VIDEO) {
    const { videoDatas, currentIndex } = toVideoViewerParams(records, records.indexOf(record));
    screen.toVideoViewer(videoDatas, currentIndex, configInfo);
  } else {
    const { imageDatas, currentIndex } = toImageViewerParams(records, record.imageUrl);
    screen.toImageViewer(imageDatas, currentIndex, configInfo);
  }
}

function bindKey({ screen, lockInfo, record: { authKeyInfo } }: GeneralLockRecordRowProps) {
  if (authKeyInfo?.isBinding) {
    return;
  }
  if (lockInfo.appUserRole === ADMINISTRATOR) {
    screen.navigate('generalWebviewPage', {
      lockInfo,
      bj6AuthKeyInfo: authKeyInfo,
      type: webPages.WEB_VIEW_TYPE.BJ6_AUTH_BIND_TO_USER,
    });
  } else {
    screen.showTip(strings('common.masterRoleLimitTitle'));
  }
}
