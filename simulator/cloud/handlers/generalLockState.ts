import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import * as tasks from '../../devices/general/tasks';
import { translations } from '../../sample/translations';
import { handleCalls } from '../CallHandlers';
import { requireLock } from '../locks/lockUsers';
import { requireDevice, requireGeneralLock } from '../locks/requireGeneralLock';
import { pickTranslation } from '../pickTranslation';
import { queueSignedTask } from './generalLockUsers';

const { RemoteSetting } = remoteOperations.GENERAL_LOCK_MOP;

const releaseNotes = translations(
  '1. Faces are recognised faster\n2. The battery lasts longer',
  '1. 人脸识别更快\n2. 电池更耐用',
  '1. 人臉識別更快\n2. 電池更耐用',
);

export const generalLockState = handleCalls(generalLockCalls, {
  /** The app also calls this for Tolvin locks. */
  GENERAL_LOCK_GET_LOCK_STATUS(request) {
    const { deviceId } = request.fields;
    const { architectureType, sn = '', extData = {} } = requireDevice(request, deviceId);
    if (architectureType === 'General') {
      return requireGeneralLock(request, deviceId).status;
    }
    const { isOpen } = requireLock(request, sn);
    // 1 = locked, 2 = unlocked.
    const door = isOpen === undefined ? extData.door : Number(isOpen) + 1;
    return { ...extData, online: Number(extData.online), door };
  },

  GENERAL_LOCK_GET_PARAMS_CONFIG(request) {
    const { app, lock } = requireGeneralLock(request, request.fields.deviceId).params;
    return {
      appConfig: app && JSON.stringify(app),
      lockConfig: JSON.stringify(lock),
      timestamp: request.world.clock.now(),
    };
  },

  GENERAL_LOCK_SET_PARAMS_CONFIG(request) {
    const { deviceId, appConfig, optRecord } = request.fields;
    const generalLock = requireGeneralLock(request, deviceId);
    generalLock.params.app = JSON.parse(appConfig);
    if (optRecord) {
      const { type, data } = JSON.parse(optRecord);
      generalLock.addRecord(type, JSON.parse(data));
    }
    generalLock.queueTask(tasks.switchFeatures(generalLock, JSON.parse(appConfig)));
  },

  GENERAL_LOCK_GET_REMOTE_SET_PARAMS: (request) => [
    ...requireGeneralLock(request, request.fields.deviceId).settings,
  ],

  GENERAL_LOCK_REMOTE_SET_PARAMS(request) {
    const { account, fields } = request;
    const { optType, setVal } = fields.params;
    queueSignedTask(request, [RemoteSetting], [account.userId, optType, setVal], (generalLock) =>
      tasks.changeRemoteSetting(
        generalLock,
        generalLock.people.findOrAddPhone(account),
        fields.params,
      ),
    );
  },

  CHECK_DEVICE_NEW_VERSION(request) {
    const { extData } = requireDevice(request, request.fields.deviceId);
    const { firmwareVersion = '', fwReadyVersion = '' } = extData ?? {};
    const descript = fwReadyVersion && pickTranslation(request.world, releaseNotes);
    return { currentVersion: firmwareVersion, newVersion: fwReadyVersion, descript };
  },
});
