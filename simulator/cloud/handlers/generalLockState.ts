import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import * as tasks from '../../devices/general/tasks';
import { names } from '../../sample/translations';
import { answers } from '../CallHandlers';
import { lockOf } from '../locks/people';
import { generalLockOf, ownedDevice } from '../locks/requireGeneralLock';
import { wordsFor } from '../pickTranslation';
import { file } from './generalLockPeople';

const { RemoteSetting } = remoteOperations.GENERAL_LOCK_MOP;

const releaseNotes = names(
  '1. Faces are recognised faster\n2. The battery lasts longer',
  '1. 人脸识别更快\n2. 电池更耐用',
  '1. 人臉識別更快\n2. 電池更耐用',
);

/** What General locks do and are set to. */
export const generalLockState = answers(generalLockCalls, {
  /** The app asks it of Tolvin locks too. */
  GENERAL_LOCK_GET_LOCK_STATUS(request) {
    const { deviceId } = request.fields;
    const { architectureType, sn = '', extData = {} } = ownedDevice(request, deviceId);
    if (architectureType === 'General') {
      return generalLockOf(request, deviceId).status;
    }
    const { isOpen } = lockOf(request, sn);
    const door = isOpen === undefined ? extData.door : Number(isOpen) + 1;
    return { ...extData, online: Number(extData.online), door };
  },

  GENERAL_LOCK_GET_PARAMS_CONFIG(request) {
    const { app, lock } = generalLockOf(request, request.fields.deviceId).params;
    return {
      appConfig: app && JSON.stringify(app),
      lockConfig: JSON.stringify(lock),
      timestamp: request.world.clock.now(),
    };
  },

  GENERAL_LOCK_SET_PARAMS_CONFIG(request) {
    const { deviceId, appConfig, optRecord } = request.fields;
    const home = generalLockOf(request, deviceId);
    home.params.app = JSON.parse(appConfig);
    if (optRecord) {
      const { type, data } = JSON.parse(optRecord);
      home.record(type, JSON.parse(data));
    }
    home.file(tasks.takeOverParams(home, JSON.parse(appConfig)));
  },

  GENERAL_LOCK_GET_REMOTE_SET_PARAMS: (request) => [
    ...generalLockOf(request, request.fields.deviceId).settings,
  ],

  GENERAL_LOCK_REMOTE_SET_PARAMS(request) {
    const { account, fields } = request;
    const { optType, setVal } = fields.params;
    file(request, [RemoteSetting], [account.userId, optType, setVal], (home) =>
      tasks.changeSetting(home, home.people.phoneOf(account), fields.params),
    );
  },

  CHECK_DEVICE_NEW_VERSION(request) {
    const { extData } = ownedDevice(request, request.fields.deviceId);
    const { firmwareVersion = '', fwReadyVersion = '' } = extData ?? {};
    const descript = fwReadyVersion && wordsFor(request.world, releaseNotes);
    return { currentVersion: firmwareVersion, newVersion: fwReadyVersion, descript };
  },
});
