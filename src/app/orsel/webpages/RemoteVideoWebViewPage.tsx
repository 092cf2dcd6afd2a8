import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** A lock's camera. No visitor is announced while it shows. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class RemoteVideoWebViewPage extends BaseWebViewPage {
  protected override readonly isCall = true;
}
