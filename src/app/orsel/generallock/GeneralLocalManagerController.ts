import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { queued } from '@orsel/foundation/results/queued';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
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

const resetInstance = () => GeneralLocalManagerController.setInstanceNull();

/**
 * Operations on General locks. The functions that do the work are in separate files.
 *
 * This class contains records, pictures, themes and voice messages. Its base classes contain the operations
 * on visitors (`GeneralLockDoorController`) and on users and settings (`GeneralLockAdminController`).
 *
 * If an operation needs keep-alive, the `requestType` of its failure can be `NOT_OPEN_KEEPALIVE` or
 * `LOCK_NOT_OPEN_KEEPALIVE` (keep-alive is off) or `OPEN_KEEPALIVE_NOT_ONLINE` (the lock is offline).
 */
export class GeneralLocalManagerController extends GeneralLockDoorController {
  private readonly keyHolders = new KeyHolderCache();

  constructor() {
    super();
    onNextSignOut(resetInstance);
  }

  // Records. Pages start at 1

  /** Resolves to events such as unlocking and changed settings. */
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

  /** Pictures that the lock has taken, for example of a visitor who rings. */
  getCaptureRecord(card: Card, pageIndex: number, pageSize: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_CAPTURE_RECORD, () =>
      recordRequests.getCaptureRecord(card, { pageIndex, pageSize }),
    );
  }

  /** Loading the first page marks all alarms as seen. */
  getWarningRecord(card: Card, pageIndex: number, pageSize: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_GET_WARNING_RECORD, () =>
      recordRequests.getWarningRecord(card, { pageIndex, pageSize }),
    );
  }

  /** Like `getWarningRecord`, but doesn't mark the alarms as seen. `showMask`: some are unseen. */
  hasNewWarningRecord(card: Card, pageIndex: number, pageSize: number) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_HAS_NEW_WARNING_RECORD, () =>
      recordRequests.hasNewWarningRecord(card, { pageIndex, pageSize }),
    );
  }

  /** Resolves to the three newest records of all types. */
  getLastRecord(card: Card, signal?: AbortSignal) {
    return this.run(DomainType.GET_LAST_RECORD, () =>
      recordRequests.getLastRecord(card, this.keyHolders, signal),
    );
  }

  /** Prepares alarms for display. */
  readonly disposeWarningRecord = disposeWarningRecord;

  /** Adds a picture to a record that only has a video. */
  uploadSnapshotFromVideo(snapshot: snapshots.RecordSnapshot) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_UPLOAD_SNAPSHOT_FROM_VIDEO, () =>
      snapshots.uploadRecordSnapshot(snapshot),
    );
  }

  /** Uploads a picture of a video call in the background. Resolves to false if there is no URL for it. */
  uploadVideoSnapshot(path: string, imageUrl: string | undefined) {
    return this.run(DomainType.GENERAL_LOCK_LOCAL_UPLOAD_VIDEO_STREAM_TAKE_SNAPSHOT, () =>
      snapshots.uploadCallSnapshot(path, imageUrl),
    );
  }

  // Themes. The lock executes changes later. Until then, the `revocation…` operations can cancel them.

  getCustomThemeInfoAndUserDetail(card: Card, user: ThemeUser) {
    const type = DomainType.GENERAL_LOCK_LOCAL_GET_CUSTOM_THEME_INFO_AND_USER_DETAIL;
    return this.run(type, () => themes.getThemes(card, user));
  }

  /** Turns the user's theme on or off. */
  @queued('theme')
  changeCustomThemeStatus(card: Card, user: ThemeUser, status: boolean) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_CHANGE_CUSTOM_THEME_STATUS, THEMES, () =>
      themes.setThemeEnabled(card, user, status),
    );
  }

  /**
   * Cancels a pending `changeCustomThemeStatus`. `optType`: `REVOCATION_DISABLE_THEME` or
   * `REVOCATION_ENABLE_THEME`.
   */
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

  /** Replaces a theme that the lock hasn't received yet. */
  @queued('theme')
  changeSetThemeToLock(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_CHANGE_SET_THEME_TO_LOCK, THEMES, () =>
      themes.replacePendingTheme(card, user, themeId),
    );
  }

  /** Unlike `deleteTheme`, keeps the theme in the library. */
  @queued('theme')
  removeThemeFromLock(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_REMOVE_THEME_FROM_LOCK, THEMES, () =>
      themes.removeTheme(card, user, themeId),
    );
  }

  /** Cancels a pending `removeThemeFromLock`. */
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

  /** Cancels a pending `deleteTheme`. */
  @queued('theme')
  revocationDeleteTheme(card: Card, user: ThemeUser, themeId: number) {
    return this.runAndEmit(DomainType.GENERAL_LOCK_LOCAL_REVOCATION_DELETE_THEME, THEMES, () =>
      themes.cancelThemeDeletion(card, user, themeId),
    );
  }

  /** `size`: size of the lock's screen. */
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

  // Voice messages, which the lock plays when a user comes home

  getUserVoiceMessage(card: Card, user: Pick<ListedUser, 'id'>) {
    return this.run(DomainType.GET_USER_VOICE_MSG, () =>
      voiceMessages.getUserVoiceMessage(card, user.id),
    );
  }

  /** Resolves to the data that the web page needs to set the message. */
  uploadVoiceMsgFile(recording: voiceMessages.Recording, card: Card) {
    return this.run(DomainType.UPLOAD_USER_VOICE_MSG_FILE, () =>
      voiceMessages.uploadVoiceMsgFile(card, recording),
    );
  }

  /**
   * Resolves to the duration and the decrypted file, which the caller plays. `userId`: the user's ID on the
   * lock.
   */
  playEncVoiceMsgFile(userId: number | string, card: Card) {
    return this.run(DomainType.PLAY_ENC_VOICE_MSG_FILE, () =>
      voiceMessages.playEncVoiceMsgFile(card, userId),
    );
  }

  readonly getVoiceMsgFile = voiceMessages.getVoiceMsgFile;
}

export const generalLocks = () => GeneralLocalManagerController.getInstance();
