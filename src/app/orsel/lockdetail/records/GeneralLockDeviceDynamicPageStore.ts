import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { goHomeIfAccessLost } from '@orsel/framework/lock/lostAccess';
import { whenLockPushArrives } from '@orsel/framework/lock/whenLockPushArrives';
import type { ParamsOf } from '@orsel/framework/routes';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { isDynamicRecord } from '@orsel/generallock/lockCloud';
import {
  type DeviceDynamicRecord,
  RecordType,
} from '@orsel/generallock/records/DeviceDynamicRecord';
import { actionBound, observable } from 'mobx';
import { OperateRecords } from './OperateRecords';

const keyOf = ({ md5Value }: DeviceDynamicRecord) => md5Value;

export class GeneralLockDeviceDynamicPageStore extends BasePageStore {
  readonly name = 'GeneralLockDeviceDynamicPageStore';

  /** The list on show: a `RecordList`. */
  @observable accessor recordType: number;
  /** There are alarms that the user has not seen. */
  @observable accessor showUnreadMark: boolean;

  readonly lockInfo: CardDeviceInfoModel;
  /** The lock has a camera that keeps what it sees when somebody rings. */
  readonly hasPictureCaptureFeature: boolean;
  /** How the camera is mounted, as the cloud told it last. */
  configInfo: unknown;

  readonly operateRecords: OperateRecords;
  readonly captureRecords = new PagedList<DeviceDynamicRecord>(this, {
    fetch: (...page) => generalLocks().getCaptureRecord(this.lockInfo, ...page),
    keyOf,
    onFailure: goHomeIfAccessLost(this),
  });
  readonly warningRecords = new PagedList<DeviceDynamicRecord>(this, {
    fetch: (...page) => generalLocks().getWarningRecord(this.lockInfo, ...page),
    keyOf,
    onFailure: goHomeIfAccessLost(this),
    onFirstRowChanged: ({ time }, before) => {
      // The pictures of an alarm come later.
      const isNewer = time > (before?.time ?? 0);
      this.showUnreadMark ||= isNewer && this.recordType !== RecordType.ALARM;
    },
  });

  constructor(params: ParamsOf<'generalLockDeviceDynamicPage'>) {
    super();
    const { lockInfo, hasUnreadWarning = false, currentRecordType = RecordType.OPERATE } = params;
    this.lockInfo = lockInfo;
    this.showUnreadMark = hasUnreadWarning;
    this.recordType = currentRecordType;
    this.operateRecords = new OperateRecords(this, lockInfo);
    this.hasPictureCaptureFeature = !!lockInfo.featuresProfile
      ?.find(({ Code }) => Code === 'DeviceDynamic')
      ?.Items?.some(({ Code }) => Code === 'CatEyeCaptureRecord');
  }

  override componentWillMount() {
    super.componentWillMount();
    this.load();
    const lookAgain = () => {
      for (const list of [this.operateRecords, this.captureRecords, this.warningRecords]) {
        list.refreshSilently();
      }
    };
    whenLockPushArrives(this, this.lockInfo, lookAgain);
    // A tapped notification is no message, and leads here also when the list is open already.
    this.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, lookAgain);
  }

  @actionBound changeRecordType(type: number): void {
    this.recordType = type;
    if (type === RecordType.ALARM) {
      this.showUnreadMark = false;
    }
  }

  private async load() {
    // From the phone's own storage; the rows need it when they are first drawn.
    this.configInfo = await globalSettingDao.getDeviceConfigInfo(this.lockInfo.deviceId);
    const last = lastKnown(this.lockInfo).records?.filter(isDynamicRecord) ?? [];
    const lastOf = (list: number) => last.filter(({ recordType }) => recordType === list);
    this.operateRecords.startWithCached(lastOf(RecordType.OPERATE));
    if (this.hasPictureCaptureFeature) {
      this.captureRecords.startWithCached(lastOf(RecordType.CAPTURE));
    }
    this.warningRecords.startWithCached(lastOf(RecordType.ALARM));
  }
}
