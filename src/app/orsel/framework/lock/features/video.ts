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
import { fetchAppUser, isUnlockLimited } from '../appUser';
import { isDoorScreenFocused } from '../doorScreens';
import { goHomeAfterAccessLost, hasLostAccess, showAccessLost } from '../lostAccess';

// The video of locks that show it on a web page. One can see without a microphone, but not talk.

const { VIDEO_TALK_CHECK, VIDEO_MONITOR } = webPages.WEB_VIEW_TYPE;

/** A visitor has rung: opens the talk with them, if need be without the user's voice. */
export async function answerVisitor(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  const { pageView } = store;
  const looking = fetchViewerKey(lockInfo);
  const offerRetry = () =>
    pageView.showPopupOnAnyScreen({
      headerTitle: strings('cardHomePage.remoteUnlockRequest'),
      subTitle: lockInfo.name,
      content: strings('common.getDataFailPopContent'),
      canBtnTxt: strings('common.cancelTxt'),
      confirmBtnTxt: strings('common.retryTxt'),
      confirmBtnOnPress: () => answerVisitor(store, lockInfo),
    });
  const tell = (failure: BaseException) => {
    if (hasLostAccess(failure)) {
      // They may be busy on another screen, and go on there.
      showAccessLost(pageView);
      AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
    } else {
      offerRetry();
    }
  };
  const keySn = await store.showLoadingWhile(
    store.request(looking, { onFailure: tell, shouldSkipToast: true }),
    { isShownOnAnyScreen: true },
  );
  // Only a visitor is worth an interruption, so the user may be elsewhere by now, but not with another one.
  if (keySn === undefined || isDoorScreenFocused()) {
    return;
  }
  const canTalk = await requestMicPermissionV2({
    callShowAuthPopup: () =>
      pageView.showReqAuthPopup({
        title: strings('common.tipTxt'),
        content: strings('common.remoteUnlockMicPermissionPopContent'),
      }),
  });
  // Nobody would see the question below another screen.
  const hasOpenedSettings = !canTalk && store.isFocused && (await openSettings(store));
  if (!hasOpenedSettings && !store.isUnmounted) {
    openVideoCall(store, lockInfo, keySn);
  }
}

/** That of this phone, once the card says who looks. */
async function fetchViewerKey(card: CardDeviceInfoModel): Operation<string> {
  const viewer = await fetchViewer(card);
  return viewer.failure ? viewer : generalLocks().getPhoneKey();
}

/** Opens the talk with whoever waits at the door; when nobody does, shows the door. */
export async function openVideo(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  const { pageView } = store;
  const [visit, { data: user, failure }] = await store.showLoadingWhile(
    Promise.all([
      generalLocks().getRemoteUnlockTaskExist(lockInfo.deviceId),
      fetchViewer(lockInfo),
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
    await openSettings(store);
  } else if (store.hasUserLeft) {
    return;
  } else if (visit?.remoteTask) {
    openVideoCall(store, lockInfo, visit.keySn);
  } else {
    await openDoorMonitor(store, lockInfo);
  }
}

/** Who looks. The page learns from the card whether they may open the door now. */
async function fetchViewer(card: CardDeviceInfoModel): Operation<LockUserRow | undefined> {
  const found = await fetchAppUser(card);
  const unlockLimited = await isUnlockLimited(card, found.data);
  runInAction(() => {
    card.unlockLimited = unlockLimited;
  });
  return found;
}

/** The page finds the visitor's request itself. `keySn`: the phone's key that the request names. */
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
    // Nobody else could look meanwhile.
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

/** The phone forbids the microphone. Tells whether the user has gone to its settings. */
const openSettings = ({ pageView }: BasePageStore) =>
  promptToOpenSettings(pageView, strings('common.remoteUnlockMicAuthPopContent'), {
    confirmBtnTxt: strings('common.remoteUnlockMicAuthPopConfirmButtonTitle'),
    shouldStay: true,
  });
