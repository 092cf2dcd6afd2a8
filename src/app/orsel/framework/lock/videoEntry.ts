import { AppWideController } from '@orsel/appwide/AppWideController';
import type { LockUserRow } from '@orsel/cloud/api/answers/locks';
import {
  requestMicPermission,
  requestMicPermissionV2,
} from '@orsel/cloud/permissions/PermissionUtils';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { runInAction } from 'mobx';
import type { BasePageStore } from '../BasePageStore';
import { tellFailure } from '../failures/tellFailure';
import { isUnlockLimited } from './appUser';
import type { LockComponent } from './LockComponent';

// The ways to a lock's video. One can see without a microphone, but not talk.

type LockPage = BasePageStore<LockComponent>;

const generalLocks = () => GeneralLocalManagerController.getInstance();

/** A visitor has rung: opens the talk with them, if need be without the user's voice. */
export async function answerVisitor(
  store: LockPage,
  device: CardDeviceInfoModel,
  user: LockUserRow | null,
): Promise<void> {
  const { pageView } = store;
  const explain = () =>
    pageView.showReqAuthPopup({
      title: strings('common.tipTxt'),
      content: strings('common.remoteUnlockMicPermissionPopContent'),
    });
  const canTalk = await requestMicPermissionV2({ callShowAuthPopup: explain });
  const unlockLimited = await isUnlockLimited(device, user);
  runInAction(() => {
    device.appUserRole = user?.role ?? 0;
    device.unlockLimited = unlockLimited;
  });
  if (store.hasEnded) {
    return;
  }
  const open = () => pageView.toRemoteUnlockWebviewPage({ device, keySn: device.keySn });
  if (canTalk) {
    open();
  } else {
    offerSettings(store, open);
  }
}

/** Opens the talk with whoever waits at the door; when nobody does, `monitor` shows the door. */
export async function openVideo(
  store: LockPage,
  device: CardDeviceInfoModel,
  monitor: boolean,
): Promise<void> {
  const { pageView } = store;
  const [request, isKnown] = await pageView.whileLoading(
    Promise.all([generalLocks().getRemoteUnlockTaskExist(device.deviceId), knowUser(device)]),
  );
  if (store.isLeft) {
    return;
  }
  if (!isKnown) {
    pageView.showTip(strings('common.getDataFailPopContent'));
    return;
  }
  if (!request?.remoteTask && !monitor) {
    return;
  }
  if (!(await requestMicPermission())) {
    offerSettings(store);
  } else if (request?.remoteTask) {
    pageView.toRemoteUnlockWebviewPage({ ...request, device });
  } else {
    await watchDoor(store, device);
  }
}

/** Writes into the card what the user may do on the lock. False when that can't be found out. */
async function knowUser(device: CardDeviceInfoModel): Promise<boolean> {
  const known = device.lockUserInfo;
  const user = known ?? (await generalLocks().getCurrentLockUserInfo(device))?.userInfo;
  if (!user) {
    return false;
  }
  const unlockLimited = await isUnlockLimited(device, user);
  runInAction(() => {
    device.unlockLimited = unlockLimited;
    if (!known) {
      device.lockUserInfo = user;
      device.appUserRole = user.role ?? 0;
    }
  });
  return true;
}

async function watchDoor(store: LockPage, device: CardDeviceInfoModel) {
  const { data, failure } = await store.whileLoading(generalLocks().reqRemoteVideoLook(device));
  const { pageView } = store;
  if (store.isLeft) {
    if (data) {
      generalLocks().closeRemoteVideoLook(data.tid);
    }
    return;
  }
  if (data) {
    pageView.getRemoteVideoData(device, data);
  } else if (failure?.code === errorCodes.ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK) {
    pageView.showHUDMessage(strings('lockDetailPage.deviceOtherUserMonitoringTitle'));
  } else if (failure && failure.requestType !== DomainType.GENERAL_LOCK_LOCAL_REQ_REMOTE_LOOK) {
    // The lock sleeps.
    tellFailure(pageView, failure);
  } else {
    pageView.showHUDMessage(strings('errorMessage.optError'));
  }
}

function offerSettings(store: LockPage, canBtnOnPress?: () => void) {
  store.pageView.showWarnPopup({
    content: strings('common.remoteUnlockMicAuthPopContent'),
    cancelable: false,
    canBtnTxt: strings('common.cancelTxt'),
    canBtnOnPress,
    confirmBtnTxt: strings('common.remoteUnlockMicAuthPopConfirmButtonTitle'),
    confirmBtnOnPress: () => store.request(AppWideController.getInstance().openAppSettingView()),
  });
}
