import { createCipheriv } from 'node:crypto';
import { settings } from '../settings';
import { CommonUtils } from './CommonUtils';

test('ignores case when comparing texts, and distinguishes empty values', () => {
  expect([undefined, null, '', 'null'].every(CommonUtils.isEmpty)).toBe(true);
  expect([0, false, ' ', 'NULL'].some(CommonUtils.isEmpty)).toBe(false);
  expect(CommonUtils.equals('GIF', 'gif')).toBe(true);
  expect(CommonUtils.equals('', '')).toBe(true);
  expect(CommonUtils.equals('null', 'NULL')).toBe(false);
  expect(CommonUtils.equals(undefined, null)).toBe(false);
});

test('reverses the order of equally long parts, or returns an empty text if there is a remainder', () => {
  expect(CommonUtils.reverseStringWithLength('0a1b2c', 2)).toBe('2c1b0a');
  expect(CommonUtils.reverseStringWithLength('0a1b2c', 4)).toBe('');
  expect(CommonUtils.reverseStringWithLength('', 2)).toBe('');
});

test('encrypts an account as in existing storage keys, and decrypts it', () => {
  const account = '13912345678';
  const cipher = createCipheriv('aes-128-ecb', Buffer.from(settings.avatarKey, 'hex'), null);
  const stored = Buffer.concat([cipher.update(account), cipher.final()]).toString('base64');
  expect(CommonUtils.encryptAccount(account)).toBe(stored);
  expect(CommonUtils.decryptAccount(stored)).toBe(account);
  expect([CommonUtils.encryptAccount(''), CommonUtils.decryptAccount(null)]).toEqual([null, null]);
  // Older versions stored plain accounts, so decrypting one must not throw.
  expect(CommonUtils.decryptAccount(account)).not.toBe(account);
});
