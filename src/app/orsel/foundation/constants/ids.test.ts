import { DomainType } from './DomainType';
import { errorCodes } from './errorCodes';

function findDuplicates(table: Readonly<Record<string, number>>) {
  const ids = Object.values(table);
  return [...new Set(ids.filter((id, index) => ids.indexOf(id) !== index))];
}

// Stores and error handling compare only the numbers, so they would confuse two codes with the same number.
test('error codes and operation IDs are unique, except for two IDs that are used twice', () => {
  expect(findDuplicates(errorCodes)).toEqual([]);
  expect(findDuplicates(DomainType)).toEqual([
    DomainType.LOCAL_MANAGER_REPORT_AVAILABLE_KEYIDS,
    DomainType.CARD_GET_DEVICE_UI_PROFILE,
  ]);
});
