import { DomainType } from '@orsel/foundation/constants/DomainType';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import type { ListedUser } from '@orsel/lockfamilies/localmanager/users';
import type { PickedImage } from '@platform/imagePicker.types';
import { createTheme, type Size } from './createTheme';
import { GeneralLockDoorController } from './GeneralLockDoorController';
import { disposeWarningRecord } from './records/alarmRecords';
import { KnownKeyHolders } from './records/KnownKeyHolders';
import * as recordRequests from './records/requests';
import * as snapshots from './snapshots';
import { decryptTheme, downloadTheme } from './themeFiles';
import * as themes from './themes';
import * as voiceMessages from './voiceMessages';

type Card = CardDeviceInfoModel;
type ThemeUser = Pick<ListedUser, 'id' | 'userName'>;

/**
 * General locks, which the app reaches through their cloud alone. Each operation is one line here; the
 * work is done by the functions of the topic files. What changes a lock stands in the first of the base
 * classes, what happens at the door in the second, its records, pictures and voice messages here.
 *
 * A lock that would have to be kept awake for an operation, and is not, is told as a success under
 * `LOCK_NOT_OPEN_KEEPALIVE`, `NOT_OPEN_KEEPALIVE` or `OPEN_KEEPALIVE_NOT_ONLINE`.
 */
export class GeneralLocalManagerController extends GeneralLockDoorController {
  private readonly keyHolders = new KnownKeyHolders();

  // What has happened at the lock. Pages count from 1; the lists hold `DeviceDynamicRecord`s.

  getOperateRecord(to: Receiver, card: Card, pageIndex: number, pageSize: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_OPERATE_RECORD, to, () =>
      recordRequests.getOperateRecord(card, { pageIndex, pageSize }, this.keyHolders),
    );
  }

  /** `date`: any time of the day, in whole seconds. */
  getOperateRecordByDate(
    to: Receiver,
    card: Card,
    date: number,
    pageIndex: number,
    pageSize: number,
  ) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_OPERATE_RECORD_BY_DATE, to, () =>
      recordRequests.getOperateRecord(card, { pageIndex, pageSize }, this.keyHolders, date),
    );
  }

  getCaptureRecord(to: Receiver, card: Card, pageIndex: number, pageSize: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_CAPTURE_RECORD, to, () =>
      recordRequests.getCaptureRecord(card, { pageIndex, pageSize }),
    );
  }

  /** With the first page the user has seen all alarms that there are. */
  getWarningRecord(to: Receiver, card: Card, pageIndex: number, pageSize: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_GET_WARNING_RECORD, to, () =>
      recordRequests.getWarningRecord(card, { pageIndex, pageSize }),
    );
  }

  hasNewWarningRecord(to: Receiver, card: Card, pageIndex: number, pageSize: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_HAS_NEW_WARNING_RECORD, to, () =>
      recordRequests.hasNewWarningRecord(card, { pageIndex, pageSize }),
    );
  }

  /** Reports the `LastRecords` of all kinds. */
  getLastRecord(to: Receiver, card: Card) {
    return this.report(DomainType.GET_LAST_RECORD, to, () =>
      recordRequests.getLastRecord(card, this.keyHolders),
    );
  }

  readonly disposeWarningRecord = disposeWarningRecord;

  /** Reports the cloud's answer. */
  uploadSnapshotFromVideo(to: Receiver, snapshot: snapshots.RecordSnapshot) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_UPLOAD_SNAPSHOT_FROM_VIDEO, to, () =>
      snapshots.uploadSnapshotFromVideo(snapshot),
    );
  }

  /** Reports at once whether the picture of a call has a place in the cloud; it is sent later. */
  uploadVideoSnapshot(to: Receiver, path: string, imageUrl: string | undefined) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_UPLOAD_VIDEO_STREAM_TAKE_SNAPSHOT, to, () =>
      snapshots.uploadVideoSnapshot(path, imageUrl),
    );
  }

  // The pictures that the lock shows to its users. Changes report `ThemesOfUser`, or null when the cloud
  // did not take them; the two about switching report the user's detail.

  getCustomThemeInfoAndUserDetail(to: Receiver, card: Card, user: ThemeUser) {
    const type = DomainType.GENERAL_LOCK_LOCAL_GET_CUSTOM_THEME_INFO_AND_USER_DETAIL;
    return this.report(type, to, () => themes.getThemes(card, user));
  }

  changeCustomThemeStatus(to: Receiver, card: Card, user: ThemeUser, status: boolean) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_CHANGE_CUSTOM_THEME_STATUS, to, () =>
      themes.switchTheme(card, user, status),
    );
  }

  /** `optType`: one of the first two in `THEME_REVOCATION_OPERATE_TYPE`. */
  revocationCustomThemeStatus(to: Receiver, card: Card, user: ThemeUser, optType: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REVOCATION_CUSTOM_THEME_STATUS, to, () =>
      themes.takeBackSwitch(card, user, optType),
    );
  }

  setThemeToLock(to: Receiver, card: Card, user: ThemeUser, themeId: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_SET_THEME_TO_LOCK, to, () =>
      themes.setTheme(card, user, themeId),
    );
  }

  changeSetThemeToLock(to: Receiver, card: Card, user: ThemeUser, themeId: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_CHANGE_SET_THEME_TO_LOCK, to, () =>
      themes.changeTheme(card, user, themeId),
    );
  }

  removeThemeFromLock(to: Receiver, card: Card, user: ThemeUser, themeId: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REMOVE_THEME_FROM_LOCK, to, () =>
      themes.removeTheme(card, user, themeId),
    );
  }

  revocationRemoveThemeFromLock(to: Receiver, card: Card, user: ThemeUser, themeId: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REVOCATION_REMOVE_THEME_FROM_LOCK, to, () =>
      themes.takeBackRemoval(card, user, themeId),
    );
  }

  deleteTheme(to: Receiver, card: Card, user: ThemeUser, themeId: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_DELETE_THEME, to, () =>
      themes.deleteTheme(card, user, themeId),
    );
  }

  revocationDeleteTheme(to: Receiver, card: Card, user: ThemeUser, themeId: number) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_REVOCATION_DELETE_THEME, to, () =>
      themes.takeBackDeletion(card, user, themeId),
    );
  }

  /** `size` is that of the lock's screen. Fails with a code of its own for a picture too rich for it. */
  createTheme(to: Receiver, image: PickedImage, themeName: string, card: Card, size: Size) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_CREATE_THEME, to, async () => ({
      createTheme: await createTheme(card, image, themeName, size),
    }));
  }

  downloadTheme(to: Receiver, theme: Pick<themes.Theme, 'themeDesc'>, card: Card) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_DOWNLOAD_THEME, to, () =>
      downloadTheme(theme, card),
    );
  }

  decryptTheme(to: Receiver, encryptedPath: string, card: Card) {
    return this.report(DomainType.GENERAL_LOCK_LOCAL_DECRYPT_THEME, to, () =>
      decryptTheme(encryptedPath, card),
    );
  }

  // What the lock says to its users when they come home

  /** Reports a `UserVoiceMessage`, or null. */
  getUserVoiceMessage(to: Receiver, card: Card, user: Pick<ListedUser, 'id'>) {
    return this.report(DomainType.GET_USER_VOICE_MSG, to, () =>
      voiceMessages.getUserVoiceMessage(card, user.id),
    );
  }

  /** Reports an `UploadedVoiceFile`, with which the web page sets the message. */
  uploadVoiceMsgFile(to: Receiver, recording: voiceMessages.Recording, card: Card) {
    return this.report(DomainType.UPLOAD_USER_VOICE_MSG_FILE, to, () =>
      voiceMessages.uploadVoiceMsgFile(card, recording),
    );
  }

  /** Reports the recording's `path` and `duration`. `userId` is the user's number on the lock. */
  playEncVoiceMsgFile(to: Receiver, userId: number | string, card: Card) {
    return this.report(DomainType.PLAY_ENC_VOICE_MSG_FILE, to, () =>
      voiceMessages.playEncVoiceMsgFile(card, userId),
    );
  }

  readonly getVoiceMsgFile = voiceMessages.getVoiceMsgFile;
}
