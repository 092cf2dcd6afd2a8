import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { ScanCodePageStore } from './ScanCodePageStore';
import { ScanFrame } from './ScanFrame';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** Called with the text when the screen closes, if a code was scanned. */
    scanCode: { onScanResult?: (code: string) => void };
  }
}

/** Scans a QR code for the previous screen. */
export class ScanCodePage extends BaseComponent<ScanCodePageStore, ScreenProps<'scanCode'>> {
  constructor(props: ScreenProps<'scanCode'>) {
    super(props, new ScanCodePageStore());
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    const { code } = this.store;
    if (code) {
      this.props.params.onScanResult?.(code);
    }
  }

  override render() {
    return <ScanFrame scan={this.store.scan} />;
  }
}
