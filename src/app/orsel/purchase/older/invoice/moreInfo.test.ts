/*
 * Checks the length limits of fields that share an invoice line, and the removal of empty fields.
 */
import { getMaxLength, omitEmptyFields } from './moreInfo';

test('limits address and phone number to one shared line, and omits empty fields', () => {
  // The address leaves 49 - 40 = 9 characters for the phone number.
  const info = { companyAddress: 'x'.repeat(40), companyPhoneNumber: '', tipText: 'VAT' };
  expect(getMaxLength('companyPhoneNumber', info)).toBe(9);
  expect([getMaxLength('companyOpeningBank', info), getMaxLength('tipText', info)]).toEqual([
    49, 80,
  ]);
  expect(Object.keys(omitEmptyFields(info))).toEqual(['companyAddress', 'tipText']);
});
