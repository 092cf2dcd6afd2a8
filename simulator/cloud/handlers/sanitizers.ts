import { sanitizerCalls } from '@orsel/cloud/api/sanitizerCalls';
import { sanitizerRegistry } from '../../devices/sanitizer/SanitizerRegistry';
import { ServiceError } from '../../ServiceError';
import { accounts } from '../accounts/Accounts';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { deviceUsers } from '../deviceUsers';
import { newerFirmware } from '../firmwareReleases';
import { requireDeviceBySerial } from '../requireDeviceBySerial';
import { SanitizerKeys } from '../SanitizerKeys';

/** Refuses for those of others. */
function sanitizerOf(request: CloudRequest<{ readonly sn: string }>) {
  const { sn } = request.fields;
  requireDeviceBySerial(request, sn);
  const sanitizer = sanitizerRegistry(request.world).findBySerial(sn);
  if (!sanitizer) {
    throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH', `${sn} is no sanitizer`);
  }
  return sanitizer;
}

export const sanitizers = handleCalls(sanitizerCalls, {
  SANITIZER_USER_LIST(request) {
    const { savedKeys } = sanitizerOf(request);
    return deviceUsers(request.world, request.fields.sn, (user) => savedKeys.roleOf(user));
  },

  SANITIZER_DETAIL_INFO(request) {
    const { remoteUnlockKeyLabel, localKeyCiphertext } = sanitizerOf(request).savedKeys;
    return { remoteUnlockKeyLabel, localKeyCiphertext };
  },

  SANITIZER_AUTH_DETAIL_INFO: (request) => ({
    licToken: sanitizerOf(request).savedKeys.licenceOf(request.account),
  }),

  SANITIZER_SHARE_BING(request) {
    const { phoneNumber, countryCode, licToken, nickname, sn } = request.fields;
    const sanitizer = sanitizerOf(request);
    const person = accounts(request.world).find(countryCode, phoneNumber);
    if (!person) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', 'The new user has no key');
    }
    if (person.hasDevice(sn)) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
    }
    sanitizer.savedKeys.share(person, licToken);
    person.addDevices(sanitizer).deviceNames.set(sn, nickname);
  },

  SANITIZER_SET_NICK_NAME(request) {
    const { sn, nickname } = request.fields;
    sanitizerOf(request);
    request.account.deviceNames.set(sn, nickname);
  },

  SANITIZER_UNBIND(request) {
    const { sn, uid } = request.fields;
    requireDeviceBySerial(request, sn);
    request.findUserOrSelf(uid).removeDevice(sn);
  },

  /** Each digit comes with a zero in front, as the cloud keeps it. */
  SANITIZER_GET_DETAIL_BY_BARCODE({ world, fields: { barCode } }) {
    const found = sanitizerRegistry(world).all.find(({ row }) => row.extData?.barCode === barCode);
    return { macAddr: found?.row.extData?.macAddr ?? null };
  },

  /** Whoever stands at a sanitizer gets it, and nobody has it any more who had it before. */
  SANITIZER_BIND({ world, account, fields }) {
    const sanitizer = sanitizerRegistry(world).findBySerial(fields.sn);
    if (!sanitizer) {
      throw new ServiceError('ERR_SANITIZER_NOT_REGISTERED');
    }
    for (const owner of accounts(world).findByDevice(sanitizer.serial)) {
      owner.removeDevice(sanitizer.serial);
    }
    sanitizer.bind(new SanitizerKeys(world, fields).bind(account, fields.licToken));
    account.addDevices(sanitizer).deviceNames.set(sanitizer.serial, fields.nickname);
  },

  SANITIZER_FIRMWARE_LAST_V2: ({ world, fields }) =>
    newerFirmware(world, fields.deviceModel, fields),

  SANITIZER_RUN: (request) => void sanitizerOf(request),
  SANITIZER_GET_EXT_DATA: (request) => sanitizerOf(request).row.extData,
});
