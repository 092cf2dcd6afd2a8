import { randomBytes } from 'node:crypto';
import { callsOf, id, number, optional, shape, text } from '@orsel/cloud/api/call';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { digest } from '../../devices/general/People';
import * as tasks from '../../devices/general/tasks';
import { Refusal } from '../../ServiceError';
import { accounts } from '../accounts/Accounts';
import { answers } from '../CallHandlers';
import { type SealedAnswer, sealAnswer } from '../locks/encryptVisitAnswer';
import { generalLockOf } from '../locks/requireGeneralLock';
import { visits } from '../Visits';

const { RemoteAddPassword, RemoteChangePassword } = remoteOperations.GENERAL_LOCK_MOP;

const { post } = callsOf({ envelope: 'A', sessionHeader: 'sessionId' });
const device = { deviceId: text };

/** What the platform's own pages ask about a lock. The app passes it on without knowing it. */
const lockPageCalls = {
  /** `localUid`: the lock user who gets the phone; none for a new one. `password`: of whoever invites. */
  PAGE_INVITE_USER: post('/api/pages/inviteUser', {
    ...device,
    countryCode: text,
    phoneNumber: text,
    name: text,
    password: text,
    localUid: optional(id),
  }),
  PAGE_SET_PASSWORD: post('/api/pages/setPassword', { ...device, password: text, next: text }),
  PAGE_BIND_KEY: post('/api/pages/bindKey', {
    ...device,
    localUid: id,
    masterUid: text,
    authType: number,
  }),
  /** `operation`: a `REMOTE_UNLOCK_TASK_OPEN_STATUS`. The user signs `data`. */
  PAGE_ANSWER_VISITOR: post(
    '/api/pages/answerVisitor',
    { ...device, tid: text, operation: number, password: text },
    { answer: shape<SealedAnswer>() },
  ),
};

export const lockPages = answers(lockPageCalls, {
  PAGE_INVITE_USER(request) {
    const { world, account, fields } = request;
    const { deviceId, countryCode, phoneNumber, name, password, localUid } = fields;
    const home = generalLockOf(request, deviceId);
    const invited = accounts(world).find(countryCode, phoneNumber);
    if (!invited) {
      throw new Refusal('ERROR_SYSTEM_ERROR', `Nobody has the number ${phoneNumber}`);
    }
    const authority = { by: home.people.phoneOf(account), proof: password && digest(password) };
    const user = localUid === undefined ? undefined : home.people.userWithId(localUid);
    const added = { account: invited, name, user, secret: randomBytes(20), sealed: undefined };
    home.file(tasks.addPhone(home, authority, added));
  },

  PAGE_SET_PASSWORD(request) {
    const { account, fields } = request;
    const home = generalLockOf(request, fields.deviceId);
    const by = home.people.phoneOf(account);
    const hasOne = home.people.passwordOf(by.user) !== undefined;
    const authority = { by, proof: hasOne ? digest(fields.password) : '' };
    const kind = hasOne ? RemoteChangePassword : RemoteAddPassword;
    home.file(tasks.changePassword(home, kind, authority, digest(fields.next)));
  },

  PAGE_BIND_KEY(request) {
    const { deviceId, localUid, masterUid, authType } = request.fields;
    const home = generalLockOf(request, deviceId);
    home.file(tasks.bindKey(home, home.people.userWithId(localUid), { masterUid, authType }));
  },

  PAGE_ANSWER_VISITOR(request) {
    const { world, account, fields } = request;
    const { deviceId, tid, operation, password } = fields;
    const visit = visits(world).find(tid);
    if (!visit) {
      throw new Refusal('ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED');
    }
    return sealAnswer(generalLockOf(request, deviceId), visit, { account, operation, password });
  },
});
