/*
 * Handles the keys behind phone access: finding users and their certificates, issuing tickets, and
 * enrolling a phone with the user's key. The first handler group serves the account calls, the
 * second the D1 calls, and both share the key service and accounts of the world. A user key has to
 * exist in the key service before a phone can be enrolled with it. Lookups by phone number give
 * undefined when nobody has that number.
 */
import { randomBytes } from 'node:crypto';
import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { verify } from '../../keys/cipher';
import { keyService, type UserKey } from '../../keys/KeyService';
import { ServiceError } from '../../ServiceError';
import { accounts } from '../accounts/Accounts';
import { enrolKey } from '../accounts/enrolKey';
import { handleCalls } from '../CallHandlers';

export const phoneKeys = handleCalls(orselAccountCalls, {
  GET_USER_INFO(request) {
    const { phoneNumber, countryCode, chkval } = request.fields;
    // The check value covers the fields in this order, and is checked before the lookup.
    request.requireCheckValue(chkval, phoneNumber, countryCode);
    const account = accounts(request.world).find(countryCode, phoneNumber);
    return account && { id: account.userId };
  },

  GET_CERT_INFO(request) {
    const { phoneNumber, countryCode, connectType, chkval } = request.fields;
    request.requireCheckValue(chkval, phoneNumber, countryCode, connectType);
    const account = accounts(request.world).find(countryCode, phoneNumber);
    // An unknown number gives undefined, while a known user without certificates of this
    // connection type gives an empty list.
    return account?.certificates.filter((certificate) => certificate.connectType === connectType);
  },

  QEV_GET_TICKET(request) {
    const { phoneNumber, countryCode, chkval } = request.fields;
    request.requireCheckValue(chkval, phoneNumber, countryCode);
    // The ticket is tied to the full number and needs no existing account.
    return keyService(request.world).issueTicket(countryCode + phoneNumber);
  },

  GENERATE_CERT({ world, account, session, fields }) {
    const { deviceId, deviceType, publicKey, sign, keyLabel, sm2PubKey } = fields;
    // `publicKey` belongs to the phone's own key, `keyLabel` and `sm2PubKey` to the user's key.
    const userKey = keyService(world).requireUserKey(keyLabel);
    // The phone signs its device ID directly followed by the user ID: device `ab` and user 7 give
    // `ab7`. The ID must also be that of the session, so a valid signature made for another device
    // isn't enough.
    const proof = Buffer.from(deviceId + account.userId);
    if (deviceId !== session.deviceId || !verify(proof, sign, publicKey)) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', "The phone didn't prove that it owns the key");
    }
    // The label alone only finds a key. Its owner and public key must match too, otherwise one
    // user could enrol a phone with someone else's key.
    if (userKey.owner !== account.fullPhoneNumber || userKey.publicKey !== sm2PubKey) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', "The label doesn't belong to the user's key");
    }
    const os = deviceType === 1 ? 'ios' : 'android';
    return enrolKey(account, userKey, { ...fields, os, connectType: fields.connectType ?? 0 });
  },

  // Accepts the report without storing anything.
  REPORT_MOBILE_KEYIDS: () => undefined,
});

/**
 * The form in which D1 calls expect a user key; it carries only the public half.
 */
const toKeyRecord = (uid: number, { label, publicKey }: UserKey) => ({
  uid,
  userKeyLabel: label,
  userPubKey: publicKey,
});

export const userKeys = handleCalls(d1Calls, {
  AUTHENTICATE_GET_USER_TICKET: ({ world, account }) =>
    keyService(world).issueTicket(account.fullPhoneNumber),
  AUTHENTICATE_UPDATE_RESTORE_KEY_MODE: () => undefined,

  AUTHENTICATE_GET_USER_KEY({ world, fields: { phoneNumber, countryCode } }) {
    const account = accounts(world).find(countryCode, phoneNumber);
    return account?.userKey && toKeyRecord(account.userId, account.userKey);
  },

  /**
   * Creates the key of a person who has never signed in, so that another user can share a device with them.
   */
  AUTHENTICATE_AGENT_CREATE_USER_KEY(request) {
    const { world, session, fields } = request;
    const { phoneNumber, countryCode, chkval } = fields;
    request.requireCheckValue(chkval, session.id, phoneNumber, countryCode);
    const account = accounts(world).findOrCreate(countryCode, phoneNumber);
    // An existing key is never replaced here, as certificates may already rely on it.
    if (account.userKey) {
      throw new ServiceError('ERR_HTTP_SERVER_DATA_EXIST');
    }
    // Nobody has chosen a password for this person yet, so a random one of 16 hex digits protects
    // the key.
    const agentPassword = randomBytes(8).toString('hex');
    account.userKey = keyService(world).createUserKey(account.fullPhoneNumber, agentPassword);
    return toKeyRecord(account.userId, account.userKey);
  },
});
