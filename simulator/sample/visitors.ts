import type { RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { picture } from './urls';

const { REMOTE_UNLOCK_TYPE_TOLVIN: type, REMOTE_UNLOCK_CALL_STATUS: call } = CONSTANT;

/** What a request to open brings with it, by the way in which somebody rings. */
const ways = {
  plain: { openType: type.NORMAL, callStatus: call.DEFAULT, imageUrl: '' },
  video: { openType: type.VIDEO, callStatus: call.DEFAULT, imageUrl: '' },
  /** With a photo, since the door's camera failed to start a call. */
  photo: {
    openType: type.PIC,
    callStatus: call.CAT_EYE_ERR,
    imageUrl: picture('door-visitor-upright'),
  },
  /** The same, since the lock has no time left for calls. */
  unpaid: {
    openType: type.PIC,
    callStatus: call.TIME_LEFT_OUT,
    imageUrl: picture('door-visitor-upright'),
  },
};

interface Ring {
  readonly lock: { readonly sn: string; readonly deviceId: string; readonly nickname: string };
  readonly way: keyof typeof ways;
  readonly tid: string;
  /** 32 hex digits. */
  readonly rand: string;
  readonly now: number;
}

/** Somebody stands at a door and asks to be let in. */
export const remoteUnlockTask = ({ lock, way, tid, rand, now }: Ring): RemoteUnlockTask => ({
  caller: lock.sn,
  deviceId: lock.deviceId,
  displayName: lock.nickname,
  code: 'tele_unlock',
  dealer: '',
  result: '0',
  tid,
  rand,
  time: String(now),
  timeLeft: 300,
  voiceNetToken: '',
  ...ways[way],
});
