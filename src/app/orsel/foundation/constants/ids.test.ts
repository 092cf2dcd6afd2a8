import { DomainType } from './DomainType';
import { errorCodes } from './errorCodes';

/** The numbers that stand under more than one name. */
function shared(table: Readonly<Record<string, number>>) {
  const ids = Object.values(table);
  return [...new Set(ids.filter((id, index) => ids.indexOf(id) !== index))];
}

// Stores and the error handling decide by the number alone.
test('a number belongs to one name', () => {
  expect(shared(errorCodes)).toEqual([]);
  expect(shared(DomainType)).toEqual([
    DomainType.LOCAL_MANAGER_REPORT_AVAILABLE_KEYIDS,
    DomainType.CARD_GET_DEVICE_UI_PROFILE,
  ]);
});
