import { cards } from '@orsel/devices/CardController';
import type { Catalogue, DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { EventType } from '@orsel/foundation/constants/EventType';
import { isAppNewEnough } from '@orsel/framework/appversion/appUpgradeCheck';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { openBindingFlow } from '@orsel/framework/devices/openBindingFlow';
import { showMissingProfile } from '@orsel/framework/dialogs/showMissingProfile';
import { actionBound, computed, observable, observableRef } from 'mobx';
import { type CatalogueCategory, categoriesOf } from './CatalogueCategory';

export class SelectDevicePageStore extends BasePageStore {
  readonly name = 'SelectDevicePageStore';
  @observableRef accessor categoryList: readonly CatalogueCategory[] = [];
  @observable accessor currentCategoryIndex = 0;
  /** The models of the selected category and brands. */
  @observableRef accessor currentCategoryDevices: Catalogue = [];
  /** The selected brands. Empty if all are shown. */
  @observableRef accessor selectBrandNameList: readonly string[] = [];

  override componentWillMount() {
    super.componentWillMount();
    // Closes the catalogue after the device has been added.
    this.addListener(EventType.EVENT_TYPE_BIND_SUCCESS_PAGE_GO_BACK, () => this.pageView.goBack());
    this.getDevices();
  }

  private getDevices() {
    return this.showLoadingWhile(
      this.request(cards().getDevicesProfile(), {
        onSuccess: (catalogue) =>
          catalogue ? this.dealData(catalogue) : showMissingProfile(this.pageView),
      }),
    );
  }

  /** Shows the models, except those that are hidden from this version of the app. */
  private dealData(catalogue: Catalogue) {
    this.categoryList = categoriesOf(
      catalogue.filter(({ ShowMinAppVersion }) => isAppNewEnough(ShowMinAppVersion)),
    );
    this.currentCategoryDevices = this.categoryList[0]?.devices ?? [];
  }

  @computed get currentCategoryBrandNameList(): readonly string[] {
    return [...this.brands.keys()];
  }

  private get brands(): CatalogueCategory['brands'] {
    return this.categoryList[this.currentCategoryIndex]?.brands ?? new Map();
  }

  @actionBound changeCategory(index: number) {
    if (index !== this.currentCategoryIndex) {
      this.currentCategoryIndex = index;
      this.filterBrandName([]);
    }
  }

  /** Shows the models of these brands, grouped by brand. An empty list shows all models. */
  @actionBound filterBrandName(names: readonly string[]) {
    const brands = [...this.brands].filter(([name]) => names.includes(name));
    this.selectBrandNameList = brands.map(([name]) => name);
    const shown = brands.length > 0 ? brands : [...this.brands];
    this.currentCategoryDevices = shown.flatMap(([, devices]) => devices);
  }

  select(device: DeviceProfile) {
    return openBindingFlow(this, device);
  }
}
