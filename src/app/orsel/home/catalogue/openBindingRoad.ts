import { CardController } from '@orsel/devices/CardController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { appKnows, offerNewerApp } from '@orsel/framework/appversion/newerApp';
import type { BasePageStore } from '@orsel/framework/BasePageStore';

const { Tolvin_B3 } = CONSTANT.DEVICE_PROFILE.DeviceModel;
const NO_KEY_IN_KEY_STORE = 1;

/**
 * Opens the screens that add a device of this model, which an entry of the catalogue describes. A
 * model without a road that this app knows opens nothing.
 */
export async function openBindingRoad(
  store: BasePageStore,
  deviceProfile: DeviceProfile,
): Promise<void> {
  if (!appKnows(deviceProfile.MinAppVersion)) {
    offerNewerApp(store);
    return;
  }
  switch (deviceProfile.Category) {
    case 'Smartlock':
    case 'SmartDoor':
      await openLockRoad(store, deviceProfile);
      break;
    case 'Sanitizer':
      if (deviceProfile.AddMethod === 'ScanQR' || deviceProfile.AddMethod === 'ScanBle') {
        store.pageView.navigate('sanitizerScanQRBindGuidePage', { deviceProfile });
      }
  }
}

async function openLockRoad(store: BasePageStore, deviceProfile: DeviceProfile) {
  const { pageView } = store;
  switch (deviceProfile.AddMethod) {
    case 'TLNormalKeyboardBle':
    case 'TLD6KeyboardBle':
      pageView.navigate('bondF8Lock', { isSelectLock: true, deviceProfile });
      break;
    case 'TLScreenBle':
      if (isAndroid() && deviceProfile.DeviceModel === Tolvin_B3) {
        await openRoadByKeyStore(store, deviceProfile);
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

/** Some locks know a phone only by a key in its own key store; a web page tells how else to add them. */
function openRoadByKeyStore(store: BasePageStore, deviceProfile: DeviceProfile) {
  const controller = CardController.getInstance();
  return store.request(controller.getKeyCount(), (count) => {
    if (count === NO_KEY_IN_KEY_STORE) {
      controller.openBrowser(CONSTANT.ADD_B3_LOCK_GUIDE_H5_URL);
    } else {
      store.pageView.navigate('bondGuide', { deviceProfile });
    }
  });
}
