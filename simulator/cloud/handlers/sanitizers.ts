/*
 * Manages sanitizers: binding one to its owner, sharing it, naming it, and reading its users, keys
 * and extra data. The keys belong to the sanitizer and are shared by all its users, while
 * nicknames belong to each account. Most calls therefore start by checking that the caller has the
 * device and that it really is a sanitizer. Binding and the barcode lookup skip this, as the
 * caller doesn't have the device yet.
 */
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

/**
 * The serial must belong to a device of the caller, and that device must be in the sanitizer
 * registry. A lock of the same account passes the first check but fails the second.
 */
function requireSanitizer(request: CloudRequest<{ readonly sn: string }>) {
  const { sn } = request.fields;
  requireDeviceBySerial(request, sn);
  const sanitizer = sanitizerRegistry(request.world).findBySerial(sn);
  if (!sanitizer) {
    throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH', `${sn} isn't a sanitizer`);
  }
  return sanitizer;
}

export const sanitizers = handleCalls(sanitizerCalls, {
  SANITIZER_USER_LIST(request) {
    // The user's role comes from the saved keys, since the account knows only that it has the
    // device.
    const { savedKeys } = requireSanitizer(request);
    return deviceUsers(request.world, request.fields.sn, (user) => savedKeys.roleOf(user));
  },

  SANITIZER_DETAIL_INFO(request) {
    const { remoteUnlockKeyLabel, localKeyCiphertext } = requireSanitizer(request).savedKeys;
    return { remoteUnlockKeyLabel, localKeyCiphertext };
  },

  SANITIZER_AUTH_DETAIL_INFO: (request) => ({
    licToken: requireSanitizer(request).savedKeys.licenceOf(request.account),
  }),

  SANITIZER_SHARE_BING(request) {
    const { phoneNumber, countryCode, licToken, nickname, sn } = request.fields;
    // All checks come before the first change, so a failed share leaves both the keys and the
    // other account untouched.
    const sanitizer = requireSanitizer(request);
    const user = accounts(request.world).find(countryCode, phoneNumber);
    if (!user) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', `No account has the number ${phoneNumber}`);
    }
    if (user.hasDevice(sn)) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
    }
    sanitizer.savedKeys.share(user, licToken);
    // The nickname is set for the new user; the sharing user keeps their own.
    user.addDevices(sanitizer).deviceNames.set(sn, nickname);
  },

  SANITIZER_SET_NICK_NAME(request) {
    const { sn, nickname } = request.fields;
    // Called only for its checks; the sanitizer itself isn't changed.
    requireSanitizer(request);
    request.account.deviceNames.set(sn, nickname);
  },

  SANITIZER_UNBIND(request) {
    const { sn, uid } = request.fields;
    requireDeviceBySerial(request, sn);
    // `uid` can name another user, which lets a user be removed from a shared sanitizer.
    request.findUserOrSelf(uid).removeDevice(sn);
  },

  SANITIZER_GET_DETAIL_BY_BARCODE({ world, fields: { barCode } }) {
    const sanitizer = sanitizerRegistry(world).all.find(
      ({ row }) => row.extData?.barCode === barCode,
    );
    // An unknown barcode gives a null address rather than an error.
    return { macAddr: sanitizer?.row.extData?.macAddr ?? null };
  },

  SANITIZER_BIND({ world, account, fields }) {
    const sanitizer = sanitizerRegistry(world).findBySerial(fields.sn);
    if (!sanitizer) {
      throw new ServiceError('ERR_SANITIZER_NOT_REGISTERED');
    }
    // Binding starts afresh: everyone who had the sanitizer loses it, including the caller if they
    // had it before. This must come before `addDevices`, or the loop would remove the new owner as
    // well.
    for (const owner of accounts(world).findByDevice(sanitizer.serial)) {
      owner.removeDevice(sanitizer.serial);
    }
    // A new set of keys replaces the old one, with the caller as owner.
    sanitizer.bind(new SanitizerKeys(world, fields).addOwner(account, fields.licToken));
    account.addDevices(sanitizer).deviceNames.set(sanitizer.serial, fields.nickname);
  },

  SANITIZER_FIRMWARE_LAST_V2: ({ world, fields }) =>
    newerFirmware(world, fields.deviceModel, fields),

  // The reported running times aren't stored.
  SANITIZER_RUN: (request) => void requireSanitizer(request),
  SANITIZER_GET_EXT_DATA: (request) => requireSanitizer(request).row.extData,
});
