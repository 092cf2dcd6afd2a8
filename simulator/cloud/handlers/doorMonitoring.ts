import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { Refusal } from '../../ServiceError';
import { answers } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { type Look, looks } from '../DoorMonitorSessions';
import { generalLockOf } from '../locks/requireGeneralLock';
import { checkUserSign } from '../userSignature';

function lookOf(request: CloudRequest<{ readonly tid: string }>): Look {
  const look = looks(request.world).find(request.fields.tid);
  if (!look) {
    throw new Refusal('ERROR_SYSTEM_ERROR', 'Nobody watches the door');
  }
  generalLockOf(request, look.deviceId);
  return look;
}

/** Users look at their doors from afar. */
export const doorMonitoring = answers(generalLockCalls, {
  GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ(request) {
    const { deviceId } = request.fields;
    if (!generalLockOf(request, deviceId).isOnline) {
      throw new Refusal('ERR_HTTP_SERVER_DEVICE_OFFLINE');
    }
    const { running } = looks(request.world);
    if (running.some((look) => look.deviceId === deviceId)) {
      throw new Refusal('ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK');
    }
    return { tid: looks(request.world).start(deviceId).tid };
  },

  GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS: (request) => lookOf(request).status(),

  GENERAL_LOCK_LOOK_OUTSIDE_CMD(request) {
    const { tid, cmd, sign } = request.fields;
    checkUserSign(request, sign, [tid, request.account.userId, cmd]);
    lookOf(request).become(cmd);
  },

  GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT(request) {
    const title = `The door ${request.fields.result === 0 ? 'was' : 'could not be'} seen`;
    lookOf(request);
    request.world.events.add({ kind: 'world', title });
  },

  GENERAL_LOCK_SUBMIT_VIDEO_DURATION({ world, fields }) {
    const what = fields.type === 0 ? 'The talk with the visitor' : 'The look at the door';
    world.events.add({ kind: 'world', title: `${what} took ${fields.videoTime} s` });
  },
});
