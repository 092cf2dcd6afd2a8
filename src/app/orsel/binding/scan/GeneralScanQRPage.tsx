import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { GeneralScanQRPageStore } from './GeneralScanQRPageStore';
import { ScanFrame } from './ScanFrame';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalScanQRPage: {
      /** 2: the code is for the opener, and opens nothing. */
      scanCodeType?: 1 | 2;
      /** Called as the screen closes; with the empty text when none was read. */
      onScanResult?: (code: string) => void;
    };
  }
}

/** Reads a QR code, and leads on to whatever it is for. */
export class GeneralScanQRPage extends BaseComponent<
  GeneralScanQRPageStore,
  ScreenProps<'generalScanQRPage'>
> {
  constructor(props: ScreenProps<'generalScanQRPage'>) {
    super(props, new GeneralScanQRPageStore(props.params.scanCodeType === 2));
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this.props.params.onScanResult?.(this.store.scanCodeResult);
  }

  override render() {
    return <ScanFrame scan={this.store.scan} />;
  }
}
