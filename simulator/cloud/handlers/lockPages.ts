import { randomBytes } from 'node:crypto';
import { createCallBuilders, id, number, optional, shape, text } from '@orsel/cloud/api/call';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { hashPassword } from '../../devices/general/People';
import * as tasks from '../../devices/general/tasks';
import { ServiceError } from '../../ServiceError';
import { accounts } from '../accounts/Accounts';
import { handleCalls } from '../CallHandlers';
import { type EncryptedVisitAnswer, encryptVisitAnswer } from '../locks/encryptVisitAnswer';
import { requireGeneralLock } from '../locks/requireGeneralLock';
import { visits } from '../Visits';

const { RemoteAddPassword, RemoteChangePassword } = remoteOperations.GENERAL_LOCK_MOP;

const { post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });
const device = { deviceId: text };

/** REST calls that the platform's web pages make for a lock that is already bound. */
const lockPageCalls = {
  /**
   * Adds another account's phone to the user `localUid`, or to a new user. `password` is the inviting user's.
   */
  PAGE_INVITE_USER: post('/api/pages/inviteUser', {
    ...device,
    countryCode: text,
    phoneNumber: text,
    name: text,
    password: text,
    localUid: optional(id),
  }),
  /** `next` is the new password. */
  PAGE_SET_PASSWORD: post('/api/pages/setPassword', { ...device, password: text, next: text }),
  /** Assigns a building key to the user `localUid`. */
  PAGE_BIND_KEY: post('/api/pages/bindKey', {
    ...device,
    localUid: id,
    masterUid: text,
    authType: number,
  }),
  /** Encrypts an answer to a visitor. `operation`: a `REMOTE_UNLOCK_TASK_OPEN_STATUS`. */
  PAGE_ANSWER_VISITOR: post(
    '/api/pages/answerVisitor',
    { ...device, tid: text, operation: number, password: text },
    { response: shape<EncryptedVisitAnswer>() },
  ),
};

export const lockPages = handleCalls(lockPageCalls, {
  PAGE_INVITE_USER(request) {
    const { world, account, fields } = request;
    const { deviceId, countryCode, phoneNumber, name, password, localUid } = fields;
    const generalLock = requireGeneralLock(request, deviceId);
    const invited = accounts(world).find(countryCode, phoneNumber);
    if (!invited) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', `No account has the number ${phoneNumber}`);
    }
    const credentials = {
      by: generalLock.people.findOrAddPhone(account),
      passwordHash: password && hashPassword(password),
    };
    const user = localUid === undefined ? undefined : generalLock.people.requireUser(localUid);
    const added = {
      account: invited,
      name,
      user,
      secret: randomBytes(20),
      encryptedSecret: undefined,
    };
    generalLock.queueTask(tasks.addPhone(generalLock, credentials, added));
  },

  PAGE_SET_PASSWORD(request) {
    const { account, fields } = request;
    const generalLock = requireGeneralLock(request, fields.deviceId);
    const by = generalLock.people.findOrAddPhone(account);
    const hasPassword = generalLock.people.getPasswordHash(by.user) !== undefined;
    const credentials = { by, passwordHash: hasPassword ? hashPassword(fields.password) : '' };
    const operation = hasPassword ? RemoteChangePassword : RemoteAddPassword;
    generalLock.queueTask(
      tasks.changePassword(generalLock, operation, credentials, hashPassword(fields.next)),
    );
  },

  PAGE_BIND_KEY(request) {
    const { deviceId, localUid, masterUid, authType } = request.fields;
    const generalLock = requireGeneralLock(request, deviceId);
    generalLock.queueTask(
      tasks.assignBuildingKey(generalLock, generalLock.people.requireUser(localUid), {
        masterUid,
        authType,
      }),
    );
  },

  PAGE_ANSWER_VISITOR(request) {
    const { world, account, fields } = request;
    const { deviceId, tid, operation, password } = fields;
    const visit = visits(world).find(tid);
    if (!visit) {
      throw new ServiceError('ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED');
    }
    return encryptVisitAnswer(requireGeneralLock(request, deviceId), visit, {
      account,
      operation,
      password,
    });
  },
});
