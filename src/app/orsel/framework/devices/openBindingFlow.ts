import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { isAppNewEnough, promptToUpgradeApp } from '../appversion/appUpgradeCheck';
import type { BasePageStore } from '../BasePageStore';

const { Tolvin_B3, Tolvin_D9 } = CONSTANT.DEVICE_PROFILE.DeviceModel;
/** `getKeyCount` also counts the user's QEV key, so 1 means that the phone's own key store is empty. */
const NO_KEY_IN_KEY_STORE = 1;

/** Opens the screens for adding a device. */
export async function openBindingFlow(
  store: BasePageStore,
  deviceProfile: DeviceProfile,
): Promise<void> {
  if (!isAppNewEnough(deviceProfile.MinAppVersion)) {
    promptToUpgradeApp(store);
    return;
  }
  switch (deviceProfile.Category) {
    case 'Smartlock':
    case 'SmartDoor':
      await openLockBindingFlow(store, deviceProfile);
      break;
    case 'Sanitizer':
      if (deviceProfile.AddMethod === 'ScanQR' || deviceProfile.AddMethod === 'ScanBle') {
        store.pageView.navigate('sanitizerScanQRBindGuidePage', { deviceProfile });
      }
  }
}

async function openLockBindingFlow(store: BasePageStore, deviceProfile: DeviceProfile) {
  const { pageView } = store;
  switch (deviceProfile.AddMethod) {
    case 'TLNormalKeyboardBle':
    case 'TLD6KeyboardBle':
      pageView.navigate('bondF8Lock', { isSelectLock: true, deviceProfile });
      break;
    case 'TLScreenBle':
      if (isAndroid() && deviceProfile.DeviceModel === Tolvin_B3) {
        await openB3BindingFlowOnAndroid(store, deviceProfile);
      } else {
        pageView.navigate('bondGuide', { deviceProfile });
      }
      break;
    case 'TLScanQR':
    case 'GeneralScanQR':
      pageView.navigate('bindScanQRLockGuidePage', { deviceProfile });
      break;
    case 'TLSoftAP':
      pageView.navigate('lockNetConfigGuide', { deviceProfile });
      break;
    case 'TLKeyboardSoftAP':
      pageView.navigate('wifiLockBindGuidePage', { isSelectLock: true, deviceProfile });
  }
}

/** For a lock that is already in the account, but doesn't know this phone yet. */
export async function openRebindingFlow(
  store: BasePageStore,
  card: CardDeviceInfoModel,
): Promise<void> {
  const deviceProfile = await store.showLoadingWhile(
    cards().getDeviceProfileByDeviceInfoImpl(card),
  );
  if (store.hasUserLeft) {
    return;
  }
  const { pageView } = store;
  const lock = { lockSn: card.lockSn, selectLockDetail: card };
  switch (deviceProfile?.AddMethod) {
    case 'TLScanQR':
    case 'GeneralScanQR':
      // The QR code identifies the lock, so this screen needs no `lock`.
      pageView.navigate('bindScanQRLockGuidePage', { deviceProfile });
      break;
    case 'TLKeyboardSoftAP':
      pageView.navigate('wifiLockBindGuidePage', { ...lock, deviceProfile });
      break;
    default:
      // These screens load the device profile themselves.
      if (card.deviceModel === Tolvin_B3 || card.deviceModel === Tolvin_D9) {
        pageView.navigate('bondGuide', { deviceInfo: card });
      } else {
        pageView.navigate('bondF8Lock', lock);
      }
  }
}

/**
 * On Android, B3 locks need a key in the phone's own key store. If there is none, opens a web page that
 * explains how to add the lock.
 */
function openB3BindingFlowOnAndroid(store: BasePageStore, deviceProfile: DeviceProfile) {
  const controller = cards();
  return store.request(controller.getKeyCount(), {
    onSuccess: (count) => {
      if (store.hasUserLeft) {
        return;
      }
      if (count === NO_KEY_IN_KEY_STORE) {
        controller.openBrowser(CONSTANT.ADD_B3_LOCK_GUIDE_H5_URL);
      } else {
        store.pageView.navigate('bondGuide', { deviceProfile });
      }
    },
  });
}
