import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** Shows all web pages except live video and the redirect to the payment app. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class GeneralWebViewPage extends BaseWebViewPage {}
