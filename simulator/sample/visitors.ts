import type { RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { picture } from './urls';

const { REMOTE_UNLOCK_TYPE_TOLVIN: type, REMOTE_UNLOCK_CALL_STATUS: call } = CONSTANT;

/** The fields of an unlock request that differ between the kinds of ringing. */
const requestFields = {
  plain: { openType: type.NORMAL, callStatus: call.DEFAULT, imageUrl: '' },
  video: { openType: type.VIDEO, callStatus: call.DEFAULT, imageUrl: '' },
  /** A photo instead of a video call, because the lock's camera failed. */
  photo: {
    openType: type.PIC,
    callStatus: call.CAT_EYE_ERR,
    imageUrl: picture('door-visitor-upright'),
  },
  /** A photo instead of a video call, because the lock has no call time left. */
  unpaid: {
    openType: type.PIC,
    callStatus: call.TIME_LEFT_OUT,
    imageUrl: picture('door-visitor-upright'),
  },
};

interface Ring {
  readonly lock: { readonly sn: string; readonly deviceId: string; readonly nickname: string };
  readonly ringType: keyof typeof requestFields;
  /** ID of the request. */
  readonly tid: string;
  /** The cloud's random number for the request: 32 hex digits. */
  readonly rand: string;
  readonly time: number;
}

/** The cloud's unlock request for a visitor who has rung. */
export const remoteUnlockTask = ({ lock, ringType, tid, rand, time }: Ring): RemoteUnlockTask => ({
  caller: lock.sn,
  deviceId: lock.deviceId,
  displayName: lock.nickname,
  code: 'tele_unlock',
  dealer: '',
  result: '0',
  tid,
  rand,
  time: String(time),
  timeLeft: 300,
  voiceNetToken: '',
  ...requestFields[ringType],
});
