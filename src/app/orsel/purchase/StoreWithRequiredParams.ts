import { BasePageStore } from '@orsel/framework/BasePageStore';

/**
 * Base for screens that can't be shown without certain route parameters. Closes the screen if one is missing.
 */
export abstract class StoreWithRequiredParams extends BasePageStore {
  readonly hasRequiredParams: boolean;

  constructor(...requiredParams: readonly unknown[]) {
    super();
    this.hasRequiredParams = requiredParams.every(Boolean);
  }

  override componentDidMount(): void {
    super.componentDidMount();
    if (this.hasRequiredParams) {
      this.load();
    } else {
      this.pageView.showHUDMessage('进入页面失败');
      this.pageView.goBack();
    }
  }

  protected load(): void {}
}
