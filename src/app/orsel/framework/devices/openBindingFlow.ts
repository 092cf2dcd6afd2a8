import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { isAppNewEnough, promptToUpgradeApp } from '../appversion/appUpgradeCheck';
import type { BasePageStore } from '../BasePageStore';

const { Tolvin_B3, Tolvin_D9 } = CONSTANT.DEVICE_PROFILE.DeviceModel;
const NO_KEY_IN_KEY_STORE = 1;

/**
 * Opens the screens that add a device of this model, which an entry of the catalogue describes. A
 * model without a road that this app knows opens nothing.
 */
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
        await openBindingFlowByKeyStore(store, deviceProfile);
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

/** The same for a lock that the account has, but that is to get to know this phone anew. */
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
      pageView.navigate('bindScanQRLockGuidePage', { deviceProfile });
      break;
    case 'TLKeyboardSoftAP':
      pageView.navigate('wifiLockBindGuidePage', { ...lock, deviceProfile });
      break;
    default:
      // These roads find the profile themselves, or tell that there is none.
      if (card.deviceModel === Tolvin_B3 || card.deviceModel === Tolvin_D9) {
        pageView.navigate('bondGuide', { deviceInfo: card });
      } else {
        pageView.navigate('bondF8Lock', lock);
      }
  }
}

/** Some locks know a phone only by a key in its own key store; a web page tells how else to add them. */
function openBindingFlowByKeyStore(store: BasePageStore, deviceProfile: DeviceProfile) {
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
