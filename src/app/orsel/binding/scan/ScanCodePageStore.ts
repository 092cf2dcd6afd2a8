import { BasePageStore } from '@orsel/framework/BasePageStore';
import { QrScan } from './QrScan';

export class ScanCodePageStore extends BasePageStore {
  readonly name = 'ScanCodePageStore';
  readonly scan = new QrScan(this);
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
