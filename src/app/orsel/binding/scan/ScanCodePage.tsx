import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { ScanCodePageStore } from './ScanCodePageStore';
import { ScanFrame } from './ScanFrame';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** Gets the text as the screen closes, if one was read. */
    scanCode: { onScanResult?: (code: string) => void };
  }
}

/** Reads a QR code for the screen that has opened it. */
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
