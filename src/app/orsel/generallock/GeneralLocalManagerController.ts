import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { queued } from '@orsel/foundation/results/queued';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import type { PickedImage } from '@platform/imagePicker.types';
import { createTheme, type Size } from './createTheme';
import { GeneralLockDoorController } from './GeneralLockDoorController';
import { disposeWarningRecord } from './records/alarmRecords';
import { KeyHolderCache } from './records/KeyHolderCache';
import * as recordRequests from './records/recordRequests';
import * as snapshots from './snapshots';
import { decryptTheme, downloadTheme } from './themeFiles';
import * as themes from './themes';
import * as voiceMessages from './voiceMessages';

type Card = CardDeviceInfoModel;
type ThemeUser = Pick<ListedUser, 'id' | 'userName'>;

const { EVENT_TYPE_ON_THEME_CHANGED_SUCCESS: THEMES } = EventType;

/**
 * General locks, which the app reaches through their cloud alone. Each operation is one line here; the
 * work is done by the functions of the topic files. What changes a lock stands in the first of the base
 * classes, what happens at the door in the second, its records, pictures and voice messages here.
 *
 * That a lock would have to be kept awake for an operation, and is not, is a failure under
 * `LOCK_NOT_OPEN_KEEPALIVE`, `NOT_OPEN_KEEPALIVE` or `OPEN_KEEPALIVE_NOT_ONLINE`.
 */
export class GeneralLocalManagerController extends GeneralLockDoorController {
  private readonly keyHolders = new KeyHolderCache();

  // What has happened at the lock. Pages count from 1; the lists hold `DeviceDynamicRecord`s.

  getOperateRecord(card: Card, pageIndex: number, pageSize: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_OPERATE_RECORD, () =>
      recordRequests.getOperateRecord(card, { pageIndex, pageSize }, this.keyHolders),
    );
  }

  /** `date`: any time of the day, in whole seconds. */
  getOperateRecordByDate(card: Card, date: number, pageIndex: number, pageSize: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_OPERATE_RECORD_BY_DATE, () =>
      recordRequests.getOperateRecord(card, { pageIndex, pageSize }, this.keyHolders, date),
    );
  }

  getCaptureRecord(card: Card, pageIndex: number, pageSize: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_CAPTURE_RECORD, () =>
      recordRequests.getCaptureRecord(card, { pageIndex, pageSize }),
    );
  }

  /** With the first page the user has seen all alarms that there are. */
  getWarningRecord(card: Card, pageIndex: number, pageSize: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_WARNING_RECORD, () =>
      recordRequests.getWarningRecord(card, { pageIndex, pageSize }),
    );
  }

  hasNewWarningRecord(card: Card, pageIndex: number, pageSize: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_HAS_NEW_WARNING_RECORD, () =>
      recordRequests.hasNewWarningRecord(card, { pageIndex, pageSize }),
    );
  }

  getLastRecord(card: Card, signal?: AbortSignal) {
    return this.run(DomainType.GET_LAST_RECORD, () =>
      recordRequests.getLastRecord(card, this.keyHolders, signal),
    );
  }

  readonly disposeWarningRecord = disposeWarningRecord;

  uploadSnapshotFromVideo(snapshot: snapshots.RecordSnapshot) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_UPLOAD_SNAPSHOT_FROM_VIDEO, () =>
      snapshots.uploadSnapshotFromVideo(snapshot),
    );
  }

  /** Tells at once whether the picture of a call has a place in the cloud; it is sent later. */
  uploadVideoSnapshot(path: string, imageUrl: string | undefined) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_UPLOAD_VIDEO_STREAM_TAKE_SNAPSHOT, () =>
      snapshots.uploadVideoSnapshot(path, imageUrl),
    );
  }

  // The pictures that the lock shows to its users. Changes give null when the cloud did not take them.

  getCustomThemeInfoAndUserDetail(card: Card, user: ThemeUser) {
    const type = DomainType.GENERAL_LOCK_LOCAL_GET_CUSTOM_THEME_INFO_AND_USER_DETAIL;
    return this.run(type, () => themes.getThemes(card, user));
  }

  @queued('theme')
  changeCustomThemeStatus(card: Card, user: ThemeUser, status: boolean) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_CHANGE_CUSTOM_THEME_STATUS, THEMES, () =>
      themes.setThemeEnabled(card, user, status),
    );
  }

  /** `optType`: one of the first two in `THEME_REVOCATION_OPERATE_TYPE`. */
  @queued('theme')
  revocationCustomThemeStatus(card: Card, user: ThemeUser, optType: number) {
    return this.runAndEmit(
      DomainType.GENERAL_LOCK_LOCAL_REVOCATION_CUSTOM_THEME_STATUS,
      THEMES,
      () => themes.cancelThemeSwitch(card, user, optType),
    );
  }

  @queued('theme')
  setThemeToLock(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_SET_THEME_TO_LOCK, THEMES, () =>
      themes.setTheme(card, user, themeId),
    );
  }

  @queued('theme')
  changeSetThemeToLock(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_CHANGE_SET_THEME_TO_LOCK, THEMES, () =>
      themes.replacePendingTheme(card, user, themeId),
    );
  }

  @queued('theme')
  removeThemeFromLock(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_REMOVE_THEME_FROM_LOCK, THEMES, () =>
      themes.removeTheme(card, user, themeId),
    );
  }

  @queued('theme')
  revocationRemoveThemeFromLock(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(
      DomainType.GENERAL_LOCK_LOCAL_REVOCATION_REMOVE_THEME_FROM_LOCK,
      THEMES,
      () => themes.cancelThemeRemoval(card, user, themeId),
    );
  }

  @queued('theme')
  deleteTheme(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_DELETE_THEME, THEMES, () =>
      themes.deleteTheme(card, user, themeId),
    );
  }

  @queued('theme')
  revocationDeleteTheme(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_REVOCATION_DELETE_THEME, THEMES, () =>
      themes.cancelThemeDeletion(card, user, themeId),
    );
  }

  /** `size` is that of the lock's screen. Fails with a code of its own for a picture too rich for it. */
  @queued()
  createTheme(image: PickedImage, themeName: string, card: Card, size: Size) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_CREATE_THEME, THEMES, () =>
      createTheme(card, image, themeName, size),
    );
  }

  downloadTheme(theme: Pick<themes.Theme, 'themeDesc'>, card: Card) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_DOWNLOAD_THEME, () => downloadTheme(theme, card));
  }

  decryptTheme(encryptedPath: string, card: Card) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_DECRYPT_THEME, () =>
      decryptTheme(encryptedPath, card),
    );
  }

  // What the lock says to its users when they come home

  getUserVoiceMessage(card: Card, user: Pick<ListedUser, 'id'>) {
    return this.run(DomainType.GET_USER_VOICE_MSG, () =>
      voiceMessages.getUserVoiceMessage(card, user.id),
    );
  }

  /** With what it gives the web page sets the message. */
  uploadVoiceMsgFile(recording: voiceMessages.Recording, card: Card) {
    return this.run(DomainType.UPLOAD_USER_VOICE_MSG_FILE, () =>
      voiceMessages.uploadVoiceMsgFile(card, recording),
    );
  }

  /** `userId` is the user's number on the lock. */
  playEncVoiceMsgFile(userId: number | string, card: Card) {
    return this.run(DomainType.PLAY_ENC_VOICE_MSG_FILE, () =>
      voiceMessages.playEncVoiceMsgFile(card, userId),
    );
  }

  readonly getVoiceMsgFile = voiceMessages.getVoiceMsgFile;
}

export const generalLocks = () => GeneralLocalManagerController.getInstance();
