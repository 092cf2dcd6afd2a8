import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import type { BasePageStore } from '../../BasePageStore';
import { confirmMonitoring } from './confirmMonitoring';

// Door video on the app's own ("native") screens. Locks with `supportH5Video` use a web page instead, see
// webVideo.ts.

const { VideoRemoteLook } = featuresProfile.FEATURES_PROFILE.RemoteSetOptType;

/** Opens the screen of the waiting visitor, or the camera if nobody is waiting. */
export function openNativeVideo(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  const { lockSn, name: lockName } = lockInfo;
  const open = async () => {
    const request = generalLocks().getGeneralLockRemoteUnlockTask(lockInfo);
    const visit = await store.request(request);
    if (!visit || store.hasUserLeft) {
      return;
    }
    if (visit.remoteTask) {
      // With `fromPage` 0, the screen waits for the next visitor if this one has left by now.
      store.pageView.navigate('remoteUnlock', { lockSn, lockName, lockInfo, fromPage: 0 });
    } else {
      await watchDoor(store, lockInfo);
    }
  };
  return store.showLoadingWhile(open());
}

/** Opens the camera if the settings of the lock allow remote viewing. */
export async function watchDoor(
  store: BasePageStore,
  lockInfo: CardDeviceInfoModel,
): Promise<void> {
  if (lockInfo.isLowBattery()) {
    store.pageView.showWarnPopup({
      headerTitle: '启动视频监控失败',
      content: '门锁电量过低，请及时充电',
      confirmBtnTxt: '我知道了',
    });
    return;
  }
  const setting = generalLocks().getRemoteParamsSetByOptType(lockInfo, VideoRemoteLook);
  const request = store.request(setting, {
    onSuccess: ({ status }) => {
      if (store.hasUserLeft) {
        return;
      }
      // '1': remote viewing is allowed.
      if (status === '1') {
        confirmMonitoring(store.pageView, lockInfo);
      } else {
        promptToAllowVideo(store, lockInfo);
      }
    },
  });
  await store.showLoadingWhile(request);
}

function promptToAllowVideo({ pageView }: BasePageStore, lockInfo: CardDeviceInfoModel) {
  pageView.showWarnPopup({
    headerTitle: strings('common.remoteManagePopTitle'),
    content: strings('common.remoteManagePopContent'),
    // This popup has "Set Up Now" on the left, so that button uses the options of the cancel button.
    canBtnTxt: strings('common.remoteManagePopConfirmButtonTitle'),
    canBtnColor: COLOR.COLOR_FF0000,
    canBtnOnPress: () => pageView.navigate('remoteSetLock', { lockInfo }),
    confirmBtnTxt: strings('common.remoteManagePopCancelButtonTitle'),
  });
}
