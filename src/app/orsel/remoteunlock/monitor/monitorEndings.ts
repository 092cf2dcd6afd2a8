import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { BaseException } from '@orsel/foundation/errors/BaseException';

const { REMOTE_LOOK_OUTSIDE_CMD: statusCodes } = remoteOperations;

/** Why the video can't start or has ended. */
export interface MonitorEnding {
  readonly title?: string;
  readonly reason?: string;
  /** True if the failure isn't reported to the cloud. */
  readonly shouldSkipReport?: true;
  /** True if the lock has already closed the session. */
  readonly isClosed?: true;
}

const notStarted = '启动视频监控失败';
const batteryLow: MonitorEnding = {
  title: notStarted,
  reason: '门锁电量过低，请及时充电',
  shouldSkipReport: true,
};
const watchedByOther: MonitorEnding = { reason: '门锁正被其他用户监控中', shouldSkipReport: true };
const offline: MonitorEnding = { reason: '门锁不在线' };
const timedOut: MonitorEnding = { reason: '与门锁视频通讯超时' };
const interrupted: MonitorEnding = { reason: '与门锁视频通讯中断' };

const endings: Readonly<Record<number, MonitorEnding | undefined>> = {
  [statusCodes.LOCK_BE_OTHER_USER_LOOKING]: watchedByOther,
  [statusCodes.LOCK_CANCELED]: {
    title: '视频监控中止',
    reason: '发生本地开锁或管理',
    isClosed: true,
  },
  [statusCodes.LOCK_JOINED_ROOM_FAIL]: { reason: '门锁视频通讯失败' },
  [statusCodes.LOCK_BAT_LOW]: batteryLow,
  [statusCodes.LOCK_MANAGE]: { title: notStarted, reason: '门锁处于管理模式' },
  [statusCodes.LOOK_CHATTING]: { reason: '门锁正在视频对讲中' },
  [statusCodes.ESTABLISH_VIDEO_TIME_OUT]: timedOut,
  [statusCodes.LOCK_LOCAL_LOOKING]: { reason: '门锁正处于本地查看模式' },
  [statusCodes.REMOTE_OUTLOOK_BUSY]: { reason: '门锁正忙，请稍后再试' },
};

export const endingOf = (status: number): MonitorEnding => endings[status] ?? interrupted;

/** Returns why the request to start the video has failed. */
export function endingForRefusal(failure: BaseException, card: CardDeviceInfoModel): MonitorEnding {
  // These two failures have their own request type instead of a code.
  switch (failure.requestType) {
    case DomainType.OPEN_KEEPALIVE_NOT_ONLINE:
      return offline;
    case DomainType.LOCK_NOT_OPEN_KEEPALIVE: {
      // In version 2, keep-alive is called "Real-time Control".
      const isVersion2 = card.remoteParameterSetVersion === 2;
      return { reason: isVersion2 ? '门锁未开启“实时管控”' : '门锁未开启保活模式' };
    }
  }
  switch (failure.code) {
    case errorCodes.ERR_HTTP_SERVER_DEVICE_OFFLINE:
      return card.batteryValue && card.isLowBattery() ? batteryLow : offline;
    case errorCodes.ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK:
      return watchedByOther;
    case errorCodes.ERR_HTTP_SERVER_DEVICE_TIMELEFT_INADEQUATE:
      return { reason: '视频对讲服务已过期' };
    default:
      return timedOut;
  }
}

/** Returns why the video ends after a failed status request. */
export const endingForLostStatus = ({ code }: BaseException): MonitorEnding =>
  code === errorCodes.ERR_HTTP_SERVER_LOOK_OUTSIDE_TIMEOUT ? timedOut : interrupted;
