import { setStatusBar } from '@orsel/framework/setStatusBar';
import { BaseWebViewPage } from './BaseWebViewPage';

/** Every page but the next two. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
export class GeneralWebViewPage extends BaseWebViewPage {}
