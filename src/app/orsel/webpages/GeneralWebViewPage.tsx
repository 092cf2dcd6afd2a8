import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** Shows most web pages. Live video and the redirect to the payment app have their own screens. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class GeneralWebViewPage extends BaseWebViewPage {}
