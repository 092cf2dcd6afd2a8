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

/** The activity of a General lock: operations, pictures of visitors, and alarms. */
export class GeneralLockDeviceDynamicPageStore extends BasePageStore {
  readonly name = 'GeneralLockDeviceDynamicPageStore';

  /** The selected list: a `RecordType`. */
  @observable accessor recordType: number;
  /** True if there are unread alarms. */
  @observable accessor showUnreadMark: boolean;

  readonly lockInfo: CardDeviceInfoModel;
  readonly hasPictureCaptureFeature: boolean;
  /** The lock's cached configuration, which contains the rotation of its camera. */
  configInfo: unknown;

  readonly operateRecords: OperateRecords;
  readonly captureRecords = new PagedList<DeviceDynamicRecord>(this, {
    fetch: (...page) => generalLocks().getCaptureRecord(this.lockInfo, ...page),
    keyOf,
    onFailure: goHomeIfAccessLost(this),
  });
  /** The lock's alarms. In many names, they are called warnings. */
  readonly warningRecords = new PagedList<DeviceDynamicRecord>(this, {
    fetch: (...page) => generalLocks().getWarningRecord(this.lockInfo, ...page),
    keyOf,
    onFailure: goHomeIfAccessLost(this),
    onFirstRowChanged: ({ time }, before) => {
      // The first row also changes when an alarm's picture is uploaded later.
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
    const refreshLists = () => {
      for (const list of [this.operateRecords, this.captureRecords, this.warningRecords]) {
        // Does nothing for a list that `load` hasn't started, e.g. captures if the lock has none.
        list.refreshSilently();
      }
    };
    whenLockPushArrives(this, this.lockInfo, refreshLists);
    // A tap on a notification causes no push message, so it needs its own listener.
    this.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, refreshLists);
  }

  @actionBound changeRecordType(type: number): void {
    this.recordType = type;
    if (type === RecordType.ALARM) {
      this.showUnreadMark = false;
    }
  }

  private async load() {
    // `configInfo` isn't observable, so it must be set before the first rows render.
    this.configInfo = await globalSettingDao.getDeviceConfigInfo(this.lockInfo.deviceId);
    const cached = lastKnown(this.lockInfo).records?.filter(isDynamicRecord) ?? [];
    const cachedOf = (type: number) => cached.filter(({ recordType }) => recordType === type);
    this.operateRecords.startWithCached(cachedOf(RecordType.OPERATE));
    if (this.hasPictureCaptureFeature) {
      this.captureRecords.startWithCached(cachedOf(RecordType.CAPTURE));
    }
    this.warningRecords.startWithCached(cachedOf(RecordType.ALARM));
  }
}
