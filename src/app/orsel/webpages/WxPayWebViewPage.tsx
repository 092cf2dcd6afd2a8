import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** Loads the URL that opens the payment app. The page with the purchase stays open below this screen. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class WxPayWebViewPage extends BaseWebViewPage {}
