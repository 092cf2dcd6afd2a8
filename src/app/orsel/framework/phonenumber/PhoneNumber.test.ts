import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { openStore } from '@orsel/testing/openStore';
import { BasePageStore } from '../BasePageStore';
import { PhoneNumber } from './PhoneNumber';
import { countryOf } from './phoneAreData';

class NumberStore extends BasePageStore {
  readonly name = 'NumberStore';
  readonly number = new PhoneNumber(this);
}

function typeNumber(text: string, countryCode: string) {
  jest.spyOn(Config.getInstance(), 'getCountryCode').mockReturnValue(countryCode);
  const store = new NumberStore();
  const { unmount } = openStore(store);
  store.number.change(text);
  return { number: store.number, close: unmount };
}

test.each([
  ['138 0000 0002', '86', '13800000002'],
  ['138-0000-0002', '86', '13800000002'],
  ['+86 138 0000 0002', '86', '13800000002'],
  [' 13800000002', '86', '13800000002'],
  ['\u202A+86 138\u00A00000\u00A00002\u202C', '86', '13800000002'],
  ['081 234 5678', '66', '0812345678'],
  ['(02) 9876.5432', '61', '0298765432'],
  ['00376 312 345', '376', '312345'],
  ['+49 (0)151 1234 5678', '49', '15112345678'],
  // Invalid numbers
  ['+8613800000002', '66', undefined],
  ['0086 138 0000 0002', '852', undefined],
  ['00 376 312 345', '34', undefined],
  ['138000000021', '66', undefined],
  ['138 0000 0002 ext. 5', '86', undefined],
])('reads the input %s in the country +%s as %s', (text, tel, digits) => {
  const { number, close } = typeNumber(text, tel);
  expect([number.country.tel, number.isValid() ? number.digits : undefined]).toEqual([tel, digits]);
  close();
});

test('accepts a foreign number after its country was selected', () => {
  const { number, close } = typeNumber('+61 412 345 678', '86');
  expect(number.isValid()).toBe(false);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_SELECT_COUNTRY, countryOf('61') ?? null);
  expect([number.isValid(), number.digits]).toEqual([true, '412345678']);
  close();
});
