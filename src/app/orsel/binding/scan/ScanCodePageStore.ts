import { BasePageStore } from '@orsel/framework/BasePageStore';
import { QrScan } from './QrScan';

export class ScanCodePageStore extends BasePageStore {
  readonly name = 'ScanCodePageStore';
  readonly scan = new QrScan(this);
  /** The scanned text. `ScanCodePage` passes it to the previous screen when it closes. */
  code = '';

  override componentDidMount(): void {
    this.readCode();
  }

  private async readCode() {
    const code = await this.scan.read();
    if (code !== undefined && !this.isUnmounted) {
      this.code = code;
      this.pageView.goBack();
    }
  }
}
