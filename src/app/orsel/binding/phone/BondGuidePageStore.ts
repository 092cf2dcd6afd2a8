import { appWide } from '@orsel/appwide/AppWideController';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellNoProfile } from '@orsel/framework/dialogs/showMissingProfile';
import { actionBound, observableRef } from 'mobx';

export class BondGuidePageStore extends BasePageStore {
  readonly name = 'BondGuidePageStore';
  @observableRef accessor deviceProfile: DeviceProfile | undefined;

  /** `deviceInfo`: the card of a lock that the account has, in place of its model. */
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
    const { deviceInfo = {} } = this;
    return this.whileLoading(
      this.request(cards().getDeviceProfileByDeviceInfo(deviceInfo), {
        take: (found) => {
          if (found) {
            this.deviceProfile = found;
            this.checkPhone();
          } else {
            tellNoProfile(this.pageView);
          }
        },
      }),
      { onLeave: () => this.pageView.goBack() },
    );
  }

  /** Not every Android phone keeps its keys in hardware of their own. */
  private checkPhone() {
    if (isAndroid()) {
      const take = (isThere: boolean) => {
        if (!isThere) {
          this.pageView.showNotSupportSafeZoneDialog({
            canOnPress: () => this.pageView.goBack(),
            btnOnPress: this.start,
          });
        }
      };
      this.request(appWide().checkSecurityHardware(), { take, isAsked: false });
    }
  }

  @actionBound start(): void {
    const { deviceProfile, pageView } = this;
    if (deviceProfile) {
      pageView.replace('bondMobile', { deviceProfile });
    }
  }
}
