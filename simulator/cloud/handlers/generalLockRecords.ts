import { generalLockCalls } from '@orsel/cloud/api/generalLockCalls';
import { ifGeneral } from '../../devices/general/generalLocks';
import { Refusal } from '../../ServiceError';
import { answers } from '../CallHandlers';
import { lockOf } from '../locks/people';
import { generalLockOf } from '../locks/requireGeneralLock';

interface Page {
  readonly pageIndex: number;
  readonly pageSize: number;
}

/** Pages count from 1. */
const pageOf = <Row>(rows: readonly Row[], { pageIndex, pageSize }: Page): Row[] =>
  rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize);

const dayOf = (seconds: number) => new Date(seconds * 1000).toDateString();

/** What has happened at General locks, the newest first. */
export const generalLockRecords = answers(generalLockCalls, {
  GENERAL_LOCK_GET_OPERATE_RECORD: (request) =>
    pageOf(generalLockOf(request, request.fields.deviceId).operateRecords, request.fields),

  GENERAL_LOCK_GET_OPERATE_RECORD_BY_DATE(request) {
    const { deviceId, date } = request.fields;
    const { operateRecords } = generalLockOf(request, deviceId);
    const ofDay = operateRecords.filter(({ time }) => dayOf(time) === dayOf(date));
    return pageOf(ofDay, request.fields);
  },

  GENERAL_LOCK_GET_CAPTURE_RECORD: (request) =>
    pageOf(generalLockOf(request, request.fields.deviceId).captureRecords, request.fields),

  GENERAL_LOCK_GET_WARNING_RECORD: (request) =>
    pageOf(generalLockOf(request, request.fields.deviceId).warningRecords, request.fields),

  GENERAL_LOCK_UPLOAD_RECORD_SNAPSHOT(request) {
    const { id, ctime, fileUrl } = request.fields;
    const isMeant = (row: { id: number; ctime?: number }) =>
      row.id === Number(id) && row.ctime === ctime;
    const rows = request.account.cardRows().flatMap(({ sn = '' }) => {
      const home = ifGeneral(lockOf(request, sn));
      return home ? [...home.operateRecords, ...home.captureRecords].filter(isMeant) : [];
    });
    if (rows.length === 0) {
      throw new Refusal('ERROR_SYSTEM_ERROR', `There is no record ${id}`);
    }
    for (const row of rows) {
      row.imageUrl = fileUrl;
    }
  },
});
