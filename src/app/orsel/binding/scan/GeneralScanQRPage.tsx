import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { GeneralScanQRPageStore } from './GeneralScanQRPageStore';
import { ScanFrame } from './ScanFrame';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalScanQRPage: {
      /** 2: only returns the code to the previous screen, without opening anything. */
      scanCodeType?: 1 | 2;
      /** Called when the screen closes. The text is empty unless a code was scanned with `scanCodeType` 2. */
      onScanResult?: (code: string) => void;
    };
  }
}

/** Scans a QR code and opens the screen for it. */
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
