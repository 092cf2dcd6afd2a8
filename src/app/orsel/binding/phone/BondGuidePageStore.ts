/*
 * Gets the device profile that the pairing guide needs, then checks the phone. A profile from the
 * route is used at once; otherwise it is looked up from the given lock. The page's button and the
 * popup about missing secure hardware both call `start`, which replaces the guide with the
 * connecting screen.
 */
import { appWide } from '@orsel/appwide/AppWideController';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showMissingProfile } from '@orsel/framework/dialogs/showMissingProfile';
import { actionBound, observableRef } from 'mobx';

export class BondGuidePageStore extends BasePageStore {
  readonly name = 'BondGuidePageStore';
  @observableRef accessor deviceProfile: DeviceProfile | undefined;

  constructor(
    deviceProfile: DeviceProfile | undefined,
    private readonly deviceInfo: CardDeviceInfoModel | undefined,
  ) {
    super();
    this.deviceProfile = deviceProfile;
  }

  override componentDidMount(): void {
    if (this.deviceProfile) {
      this.checkPhone();
    } else {
      this.findProfile();
    }
  }

  private findProfile() {
    // Without a lock, for example when the older model list passes no profile, the lookup runs
    // with an empty object.
    const { deviceInfo = {} } = this;
    return this.showLoadingWhile(
      this.request(cards().getDeviceProfileByDeviceInfo(deviceInfo), {
        onSuccess: (profile) => {
          if (profile) {
            this.deviceProfile = profile;
            // Has to come after the profile is set, because the warning offers `start`, which does
            // nothing without a profile.
            this.checkPhone();
          } else {
            showMissingProfile(this.pageView);
          }
        },
      }),
      { onDismiss: () => this.pageView.goBack() },
    );
  }

  /** Warns the user if an Android phone has no secure hardware for its keys. */
  private checkPhone() {
    if (isAndroid()) {
      const onSuccess = (isSecure: boolean) => {
        if (!isSecure) {
          this.pageView.showNotSupportSafeZoneDialog({
            canOnPress: () => this.pageView.goBack(),
            btnOnPress: this.start,
          });
        }
      };
      // Nothing waits for this check, so the guide's button already works while it runs, and the
      // warning can appear later.
      this.request(appWide().checkSecurityHardware(), { onSuccess, isBackground: true });
    }
  }

  @actionBound start(): void {
    const { deviceProfile, pageView } = this;
    if (deviceProfile) {
      pageView.replace('bondMobile', { deviceProfile });
    }
  }
}
