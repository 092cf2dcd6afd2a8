import { GuideScreen } from '@components/GuideScreen';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { FirmwareNotes } from '../FirmwareNotes';
import { guideContent } from '../guideContent';
import { BondGuidePageStore } from './BondGuidePageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** Either a model from the catalogue, or a lock that is already in the account. */
    bondGuide: { deviceProfile?: DeviceProfile; deviceInfo?: CardDeviceInfoModel };
  }
}

const { Tolvin_B3, Tolvin_D9 } = CONSTANT.DEVICE_PROFILE.DeviceModel;

/** Explains what to do on the lock, so that it can connect to the phone on the next screen. */
@observer
export class BondGuidePage extends BaseComponent<BondGuidePageStore, ScreenProps<'bondGuide'>> {
  constructor(props: ScreenProps<'bondGuide'>) {
    super(props, new BondGuidePageStore(props.params.deviceProfile, props.params.deviceInfo));
  }

  override render() {
    const { deviceProfile, start } = this.store;
    return (
      <GuideScreen
        {...guideContent(deviceProfile)}
        buttonTitle={strings('bondGuide.startButtonTitle')}
        onPress={start}
        disabled={!deviceProfile}
      >
        {isiOS() && <FirmwareNotes {...firmwareNotesProps(deviceProfile?.DeviceModel)} />}
      </GuideScreen>
    );
  }
}

function firmwareNotesProps(model: string | undefined) {
  const hasAdvice = model === Tolvin_B3 || model === Tolvin_D9;
  return {
    advice: hasAdvice ? strings('bondGuide.iosBondTip2') : undefined,
    // Names the oldest firmware that can connect to iPhones, which is different for the B3.
    reason: strings(model === Tolvin_B3 ? 'bondGuide.iosBondStep' : 'bondGuide.iosBondTip'),
  };
}
