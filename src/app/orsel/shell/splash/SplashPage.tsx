import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { observer } from 'mobx-react';
import { SplashImage } from './SplashImage';
import { SplashPageStore } from './SplashPageStore';

@setStatusBar({ barStyle: 'light-content', translucent: true, backgroundColor: 'transparent' })
@observer
export class SplashPage extends BaseComponent<SplashPageStore> {
  constructor(props: ScreenProps) {
    super(props, new SplashPageStore());
  }

  override render() {
    return this.store.showSplashBkg && <SplashImage />;
  }
}
