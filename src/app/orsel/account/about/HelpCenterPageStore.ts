import type { ProductGuide } from '@orsel/cloud/api/answers/d1';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import type { AppInfo } from '@orsel/foundation/session/Config';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { CardController } from '@orsel/home/devices/CardController';
import { observable, observableRef } from 'mobx';

export class HelpCenterPageStore extends BasePageStore {
  readonly name = 'HelpCenterPageStore';
  @observableRef accessor productsInfo: readonly ProductGuide[] = [];
  @observable accessor appPhotoUrl: string | null = null;

  protected override results = {
    [DomainType.CARD_GET_APP_PRODUCTS_INFO]: (guides: readonly ProductGuide[]) => {
      this.productsInfo = guides;
    },
    [DomainType.CARD_GET_APP_INFO]: (info: AppInfo | null) => {
      this.appPhotoUrl = info?.appPhotoUrl ?? null;
    },
  };

  override componentWillMount() {
    super.componentWillMount();
    CardController.getInstance().getProductsInfo(this);
    CardController.getInstance().getAppInfo(this);
  }
}
