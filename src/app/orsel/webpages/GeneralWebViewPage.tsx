import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** Shows all web pages except live video and payments. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class GeneralWebViewPage extends BaseWebViewPage {}
