import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { type DoorMonitorSession, monitorSessions } from '../DoorMonitorSessions';
import { requireGeneralLock } from '../locks/requireGeneralLock';
import { verifyUserSignature } from '../userSignature';

function requireSession(request: CloudRequest<{ readonly tid: string }>): DoorMonitorSession {
  const session = monitorSessions(request.world).find(request.fields.tid);
  if (!session) {
    throw new ServiceError('ERROR_SYSTEM_ERROR', 'No user is watching the door');
  }
  requireGeneralLock(request, session.deviceId);
  return session;
}

export const doorMonitoring = handleCalls(generalLockCalls, {
  GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ(request) {
    const { deviceId } = request.fields;
    if (!requireGeneralLock(request, deviceId).isAwake) {
      throw new ServiceError('ERR_HTTP_SERVER_DEVICE_OFFLINE');
    }
    const { running } = monitorSessions(request.world);
    if (running.some((session) => session.deviceId === deviceId)) {
      throw new ServiceError('ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK');
    }
    return { tid: monitorSessions(request.world).start(deviceId).tid };
  },

  GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS: (request) => requireSession(request).pollStatus(),

  GENERAL_LOCK_LOOK_OUTSIDE_CMD(request) {
    const { tid, cmd, sign } = request.fields;
    verifyUserSignature(request, sign, [tid, request.account.userId, cmd]);
    requireSession(request).setStatus(cmd);
  },

  GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT(request) {
    const title = `The live view ${request.fields.result === 0 ? 'was' : 'could not be'} shown`;
    requireSession(request);
    request.world.events.add({ kind: 'world', title });
  },

  GENERAL_LOCK_SUBMIT_VIDEO_DURATION({ world, fields }) {
    const activity = fields.type === 0 ? 'The call with the visitor' : 'The live view';
    world.events.add({ kind: 'world', title: `${activity} lasted ${fields.videoTime} s` });
  },
});
