import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** A payment, above the page that asked for it. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class WxPayWebViewPage extends BaseWebViewPage {}
