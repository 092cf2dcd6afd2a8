import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { asGeneralLock } from '../../devices/general/generalLocks';
import { ServiceError } from '../../ServiceError';
import { handleCalls } from '../CallHandlers';
import { requireLock } from '../locks/people';
import { requireGeneralLock } from '../locks/requireGeneralLock';

interface Page {
  readonly pageIndex: number;
  readonly pageSize: number;
}

/** Pages count from 1. */
const pageOf = <Row>(rows: readonly Row[], { pageIndex, pageSize }: Page): Row[] =>
  rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize);

const dayOf = (seconds: number) => new Date(seconds * 1000).toDateString();

/** What has happened at General locks, the newest first. */
export const generalLockRecords = handleCalls(generalLockCalls, {
  GENERAL_LOCK_GET_OPERATE_RECORD: (request) =>
    pageOf(requireGeneralLock(request, request.fields.deviceId).operateRecords, request.fields),

  GENERAL_LOCK_GET_OPERATE_RECORD_BY_DATE(request) {
    const { deviceId, date } = request.fields;
    const { operateRecords } = requireGeneralLock(request, deviceId);
    const ofDay = operateRecords.filter(({ time }) => dayOf(time) === dayOf(date));
    return pageOf(ofDay, request.fields);
  },

  GENERAL_LOCK_GET_CAPTURE_RECORD: (request) =>
    pageOf(requireGeneralLock(request, request.fields.deviceId).captureRecords, request.fields),

  GENERAL_LOCK_GET_WARNING_RECORD: (request) =>
    pageOf(requireGeneralLock(request, request.fields.deviceId).warningRecords, request.fields),

  GENERAL_LOCK_UPLOAD_RECORD_SNAPSHOT(request) {
    const { id, ctime, fileUrl } = request.fields;
    const isMeant = (row: { id: number; ctime?: number }) =>
      row.id === Number(id) && row.ctime === ctime;
    const rows = request.account.cardRows().flatMap(({ sn = '' }) => {
      const generalLock = asGeneralLock(requireLock(request, sn));
      return generalLock
        ? [...generalLock.operateRecords, ...generalLock.captureRecords].filter(isMeant)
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
