/*
 * Shows one of two views, depending on whether the store's `smsPhone` is set: first the guide with
 * the scan button, then the request to type the SMS code on the lock. The scanner hands its text
 * to `parseScanCode` in the store, and once the SMS is sent, `smsPhone` changes and the observer
 * renders the second view. The button there only goes back; it doesn't ask the lock or the server
 * whether the code was typed.
 */
import { GuideScreen } from '@components/GuideScreen';
import { ResultScreen } from '@components/ResultScreen';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { BondJ2LockPageStore } from './BondJ2LockPageStore';
import { olderGuide } from './olderGuide';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    bondJ2Lock: { deviceProfile?: DeviceProfile };
  }
}

/** Adds this phone to a J2 lock, with the lock's QR code and an SMS. */
@observer
export class BondJ2LockPage extends BaseComponent<BondJ2LockPageStore, ScreenProps<'bondJ2Lock'>> {
  constructor(props: ScreenProps<'bondJ2Lock'>) {
    super(props, new BondJ2LockPageStore(props.params.deviceProfile));
  }

  private readonly scan = () =>
    this.navigate('scanCode', { onScanResult: this.store.parseScanCode });

  override render() {
    const { smsPhone, deviceProfile } = this.store;
    return smsPhone === undefined ? (
      <GuideScreen {...olderGuide(deviceProfile)} buttonTitle="扫码绑定" onPress={this.scan} />
    ) : (
      <ResultScreen
        kind="notice"
        icon="messageTextOutline"
        title={`绑定短信已发送至尾号 ${smsPhone} 的手机，请在门锁上输入短信中的验证码。`}
        buttons={[{ title: '门锁验证已完成', onPress: () => this.goBack() }]}
      />
    );
  }
}
