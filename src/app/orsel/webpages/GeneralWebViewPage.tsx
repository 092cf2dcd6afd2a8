import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** Every page but a lock's camera and payments. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class GeneralWebViewPage extends BaseWebViewPage {}
