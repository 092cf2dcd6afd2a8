import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import {
  requestMicPermission,
  requestMicPermissionV2,
} from '@orsel/cloud/permissions/PermissionUtils';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { webPages } from '@orsel/foundation/constants/webPages';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { runInAction } from 'mobx';
import type { BasePageStore } from '../../BasePageStore';
import { promptToOpenSettings } from '../../dialogs/promptToOpenSettings';
import { showFailure } from '../../failures/showFailure';
import { fetchAppUser, isUnlockForbidden } from '../appUser';
import { isDoorScreenFocused } from '../doorScreens';
import { goHomeAfterAccessLost, hasLostAccess, showAccessLost } from '../lostAccess';

// Door video on a web page, for locks with `supportH5Video`.

// `VIDEO_TALK_CHECK` is the video call with a visitor, not a check.
const { VIDEO_TALK_CHECK, VIDEO_MONITOR } = webPages.WEB_VIEW_TYPE;

/** Opens the video call with a visitor, muted if the microphone permission is missing. */
export async function answerVisitor(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  const { pageView } = store;
  const keySnRequest = prepareVideoCall(lockInfo);
  const offerRetry = () =>
    pageView.showPopupOnAnyScreen({
      headerTitle: strings('cardHomePage.remoteUnlockRequest'),
      subTitle: lockInfo.name,
      content: strings('common.getDataFailPopContent'),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.retryTxt'),
      confirmBtnOnPress: () => answerVisitor(store, lockInfo),
    });
  const handleFailure = (failure: BaseException) => {
    if (hasLostAccess(failure)) {
      // The user may be using another screen, which must stay open.
      showAccessLost(pageView);
      AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
    } else {
      offerRetry();
    }
  };
  const keySn = await store.showLoadingWhile(
    store.request(keySnRequest, { onFailure: handleFailure, shouldSkipToast: true }),
    { isShownOnAnyScreen: true },
  );
  // The call opens on top of any screen, unless that screen already shows a door.
  if (keySn === undefined || isDoorScreenFocused()) {
    return;
  }
  const canTalk = await requestMicPermissionV2({
    // Shown together with the system's prompt.
    callShowAuthPopup: () =>
      pageView.showReqAuthPopup({
        title: strings('common.tipTxt'),
        content: strings('common.remoteUnlockMicPermissionPopContent'),
      }),
  });
  // After a refusal, offers to open the phone's settings, unless another screen would hide the popup.
  const hasOpenedSettings = !canTalk && store.isFocused && (await offerSettings(store));
  if (!hasOpenedSettings && !store.isUnmounted) {
    openVideoCall(store, lockInfo, keySn);
  }
}

/** Updates the card with the role of the user, and returns the serial number of this phone's key. */
async function prepareVideoCall(card: CardDeviceInfoModel): Operation<string> {
  const outcome = await refreshUserInCard(card);
  return outcome.failure ? outcome : generalLocks().getPhoneKey();
}

/** Opens the call with the waiting visitor, or the camera if there is none. */
export async function openWebVideo(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  const { pageView } = store;
  const [visit, { data: user, failure }] = await store.showLoadingWhile(
    Promise.all([
      generalLocks().getRemoteUnlockTaskExist(lockInfo.deviceId),
      refreshUserInCard(lockInfo),
    ]),
  );
  if (store.hasUserLeft) {
    return;
  }
  if (failure && hasLostAccess(failure)) {
    goHomeAfterAccessLost(pageView);
  } else if (!user) {
    pageView.showTip(strings('common.getDataFailPopContent'));
  } else if (!(await requestMicPermission())) {
    await offerSettings(store);
  } else if (store.hasUserLeft) {
    // The user has left while the phone asked for the permission.
    return;
  } else if (visit?.remoteTask) {
    openVideoCall(store, lockInfo, visit.keySn);
  } else {
    await openDoorMonitor(store, lockInfo);
  }
}

/** Loads the user, and updates the user's role and `unlockLimited` in the card. The web page reads both. */
async function refreshUserInCard(card: CardDeviceInfoModel): Operation<LockUserRow | undefined> {
  const outcome = await fetchAppUser(card);
  const unlockLimited = await isUnlockForbidden(card, outcome.data);
  runInAction(() => {
    card.unlockLimited = unlockLimited;
  });
  return outcome;
}

/** `keySn`: serial number of this phone's key. */
const openVideoCall = (
  { pageView }: BasePageStore,
  lockInfo: CardDeviceInfoModel,
  keySn?: string,
) => pageView.navigate('remoteVideoWebViewPage', { lockInfo, keySn, type: VIDEO_TALK_CHECK });

async function openDoorMonitor(store: BasePageStore, lockInfo: CardDeviceInfoModel) {
  const { pageView } = store;
  const { data, failure } = await store.showLoadingWhile(
    generalLocks().reqRemoteVideoLook(lockInfo),
  );
  if (data && store.hasUserLeft) {
    // Ends the session, because only one user can watch at a time.
    generalLocks().closeRemoteVideoLook(data.tid);
  } else if (data) {
    pageView.navigate('remoteVideoWebViewPage', { lockInfo, tid: data.tid, type: VIDEO_MONITOR });
  } else if (store.hasUserLeft) {
    return;
  } else if (failure?.code === errorCodes.ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK) {
    pageView.showHUDMessage(strings('lockDetailPage.deviceOtherUserMonitoringTitle'));
  } else if (failure) {
    showFailure(pageView, failure);
  }
}

/** Resolves to true if the user accepts, which opens the phone's settings. */
const offerSettings = ({ pageView }: BasePageStore) =>
  promptToOpenSettings(pageView, strings('common.remoteUnlockMicAuthPopContent'), {
    confirmBtnTxt: strings('common.remoteUnlockMicAuthPopConfirmButtonTitle'),
    shouldKeepScreenOpen: true,
  });
