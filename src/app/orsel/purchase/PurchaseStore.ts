import { BasePageStore } from '@orsel/framework/BasePageStore';

/** A screen that is about what its opener hands over. Without that there is nothing to show on it. */
export abstract class PurchaseStore extends BasePageStore {
  readonly hasParams: boolean;

  constructor(...subject: readonly unknown[]) {
    super();
    this.hasParams = subject.every(Boolean);
  }

  override componentDidMount(): void {
    super.componentDidMount();
    if (this.hasParams) {
      this.load();
    } else {
      this.pageView.showHUDMessage('进入页面失败');
      this.pageView.goBack();
    }
  }

  /** Asks for what the screen shows. */
  protected load(): void {}
}
