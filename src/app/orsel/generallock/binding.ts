import { utf8ToBytes } from '@noble/hashes/utils.js';
import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { computeCheckValue } from '@orsel/cloud/keys/checkValue';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceRow } from '@orsel/devices/DeviceRow';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { formats } from '@orsel/foundation/constants/formats';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { aes } from '@orsel/foundation/utils/aes';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { hmac } from '@orsel/foundation/utils/hmac';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { ExpectedFailure } from './shared/expectedFailures';
import { getSharedKeys, MESSAGE_VERSION } from './shared/lockKeys';
import { signedInUser } from './shared/signedInUser';

const BOUND = 1;

/**
 * Half the length of the temporary key, in hex digits. The first half encrypts the message, the second half
 * authenticates it.
 */
const HALF_KEY = 32;

/** Content of the QR code that a lock shows for binding. */
export interface BindingCode {
  /** Task ID. */
  readonly tid: string;
  readonly deviceId: string;
  readonly verifyCode: string;
  readonly lockSn: string;
  /** 64 hex digits. */
  readonly tempKey: string;
}

/** Sends the data of the future administrator to the lock through the cloud. */
export async function sendBindInfo(code: BindingCode): Promise<number> {
  const { tid, deviceId, verifyCode, lockSn, tempKey } = code;
  const user = signedInUser();
  const userPubKey = Config.getInstance().getUserPubKey() ?? '';
  const storedCards = await DBUtils.getCardDeviceInfoHelper().getList();
  if (storedCards.some((card) => CommonUtils.equals(card.deviceId, deviceId))) {
    throw new ExpectedFailure(DomainType.GENERAL_LOCK_LOCAL_SEND_BIND_INFO_ALREADY_BIND);
  }
  // Only the lock and the user will know this secret.
  const sharedSecret = base64ToArrayBuffer(await new SystemManager().generateRandomKey(20));
  const block = hexUtils.bytes2HexString([
    MESSAGE_VERSION,
    ...sharedSecret,
    ...hexUtils.Int2Bytes(Number(user.userId), 8),
    ...utf8ToBytes(userPubKey),
  ]);
  const digest = hmac.hmacSHA256(block, tempKey.slice(-HALF_KEY));
  const mac = arrayBufferToBase64(hexUtils.hex2Bytes(digest) ?? []);
  // The user's copy of the secret. `getSharedKeys` later fetches it from the cloud.
  const aesCiphertext = await new QEVManager().encryptDataWithPublicKey(
    userPubKey,
    arrayBufferToBase64([MESSAGE_VERSION, ...sharedSecret]),
  );
  const { session, userId } = user;
  const { resultCode } = await GENERAL_LOCK_API.GENERAL_LOCK_SUBMIT_BIND_INFO(
    {
      tid,
      deviceId,
      code: verifyCode,
      data: aes.encryptWithPkcs7(tempKey.slice(0, HALF_KEY), block),
      mac,
      chkval: await computeCheckValue(session, tid, deviceId, verifyCode, mac, aesCiphertext),
      aesCiphertext,
      sign: await user.sign('UTF-8', session, tid, lockSn, deviceId, userId, aesCiphertext),
      isSendSms: 0,
    },
    session,
  );
  return resultCode;
}

interface BindStatus {
  readonly status?: number;
  /** The new lock's card. Only set if the lock is bound. */
  readonly deviceInfo?: CardDeviceInfoModel;
}

export async function getBindStatus(deviceId: string): Promise<BindStatus> {
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_BIND_STATUS({ deviceId });
  const status = data?.status;
  if (status !== BOUND) {
    return { status };
  }
  const { devices } = await cards()._getDeviceList();
  AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
  return { status, deviceInfo: devices.find((card) => card.deviceId === deviceId) };
}

interface PasswordReset {
  readonly lockInfo: DeviceRow;
  /** The user enters this code on the lock. */
  readonly code: string;
  /** Minutes until the code expires. */
  readonly expireTime: number;
}

/** Reads the QR code that a lock shows when its administrator wants to choose a new password. */
export async function readPasswordReset(payload: string): Promise<PasswordReset> {
  const { dId, mobile, data } = parseJsonObject(payload);
  const deviceId = stringOrUndefined(dId) ?? '';
  const lockInfo = deviceId && (await cards().getDeviceInfoByDeviceId(deviceId));
  if (!lockInfo) {
    throw new ExpectedFailure(DomainType.GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD_ERROR_DEVICE_IS_NULL);
  }
  const config = Config.getInstance();
  const ownPhoneNumber = `${config.getCountryCode()}${config.getAccount()}`;
  // The phone number in the code isn't encrypted, so anybody can change it. The user must therefore also be
  // the administrator in the cloud's device list.
  if (!CommonUtils.equals(stringOrUndefined(mobile), ownPhoneNumber) || !lockInfo.master) {
    throw new ExpectedFailure(
      DomainType.GENERAL_LOCK_LOCAL_RESET_ADMIN_PWD_ERROR_MANAGER_NOT_CURRENT_USER,
    );
  }
  const { aesKey } = await getSharedKeys(lockInfo.deviceId ?? deviceId);
  const cipher = arrayBufferToBase64(hexUtils.hex2Bytes(stringOrUndefined(data) ?? '') ?? []);
  const plain = hexUtils.hex2Bytes(aes.decryptWithPkcs7(aesKey, cipher)) ?? [];
  const [marker, code, minutes = ''] = hexUtils.bytesToStringUTF8(plain).split('$');
  const expireTime = Number.parseInt(minutes, 10);
  if (marker !== formats.GENERAL_QR_CODE_FORMAT.RESET_ADMIN_PWD_CUSTOM_DATA_FLAG.CODE) {
    throw new Error('The QR code contains no data for this lock');
  }
  if (!code || Number.isNaN(expireTime)) {
    throw new Error('The QR code is incomplete');
  }
  return { lockInfo, code, expireTime };
}
