import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** Shows the pages with live video from a lock. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class RemoteVideoWebViewPage extends BaseWebViewPage {
  protected override readonly hasLiveVideo = true;
}
