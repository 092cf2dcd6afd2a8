import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** Shows a payment above the page that has started it. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class WxPayWebViewPage extends BaseWebViewPage {}
