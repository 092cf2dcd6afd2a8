import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { asGeneralLock } from '../../devices/general/generalLocks';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import { requireLock } from '../locks/lockUsers';
import { requireGeneralLock } from '../locks/requireGeneralLock';

interface Page {
  readonly pageIndex: number;
  readonly pageSize: number;
}

/** Page numbers start at 1. */
const getPage = <Row>(rows: readonly Row[], { pageIndex, pageSize }: Page): Row[] =>
  rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize);

const getDay = (seconds: number) => new Date(seconds * 1000).toDateString();

export const generalLockRecords = handleCalls(generalLockCalls, {
  GENERAL_LOCK_GET_OPERATE_RECORD: (request) =>
    getPage(requireGeneralLock(request, request.fields.deviceId).operateRecords, request.fields),

  GENERAL_LOCK_GET_OPERATE_RECORD_BY_DATE(request) {
    const { deviceId, date } = request.fields;
    const { operateRecords } = requireGeneralLock(request, deviceId);
    const recordsOfDay = operateRecords.filter(({ time }) => getDay(time) === getDay(date));
    return getPage(recordsOfDay, request.fields);
  },

  GENERAL_LOCK_GET_CAPTURE_RECORD: (request) =>
    getPage(requireGeneralLock(request, request.fields.deviceId).captureRecords, request.fields),

  GENERAL_LOCK_GET_WARNING_RECORD: (request) =>
    getPage(requireGeneralLock(request, request.fields.deviceId).warningRecords, request.fields),

  /**
   * Saves the URL of a picture that the app has taken from a record's video. The request doesn't contain the
   * lock's ID, so this searches all locks of the account.
   */
  GENERAL_LOCK_UPLOAD_RECORD_SNAPSHOT(request) {
    const { id, ctime, fileUrl } = request.fields;
    const isRequested = (row: { id: number; ctime?: number }) =>
      row.id === Number(id) && row.ctime === ctime;
    const rows = request.account.cardRows().flatMap(({ sn = '' }) => {
      const generalLock = asGeneralLock(requireLock(request, sn));
      return generalLock
        ? [...generalLock.operateRecords, ...generalLock.captureRecords].filter(isRequested)
        : [];
    });
    if (rows.length === 0) {
      throw new ServiceError('ERROR_SYSTEM_ERROR', `There is no record ${id}`);
    }
    for (const row of rows) {
      row.imageUrl = fileUrl;
    }
  },
});
