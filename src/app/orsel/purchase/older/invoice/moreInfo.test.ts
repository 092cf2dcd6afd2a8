import { filledIn, roomFor } from './moreInfo';

test('address and phone share one line of an invoice; what is empty is left out', () => {
  const info = { companyAddress: 'x'.repeat(40), companyPhoneNumber: '', tipText: 'VAT' };
  expect(roomFor('companyPhoneNumber', info)).toBe(9);
  expect([roomFor('companyOpeningBank', info), roomFor('tipText', info)]).toEqual([49, 80]);
  expect(Object.keys(filledIn(info))).toEqual(['companyAddress', 'tipText']);
});
