/*
 * Holds the state of the page on which the user picks a model to add: the categories, the current
 * one, the chosen brands and the devices that follow from them. Mounting requests the catalogue,
 * and the answer comes back through `results`. From then on, changes of category or brand
 * recompute the devices, and a selected device leads to the screens that bind it.
 */
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { strings } from '@orsel/i18n/strings';
import { action, computed, observable, observableRef } from 'mobx';
import { CardController } from '../devices/CardController';
import type { Catalogue, DeviceProfile } from '../devices/profiles/DeviceProfile';
import { type CatalogueCategory, categoriesOf } from './CatalogueCategory';
import { openBindingRoad } from './openBindingRoad';

export class SelectDevicePageStore extends BasePageStore {
  readonly name = 'SelectDevicePageStore';
  @observableRef accessor categoryList: readonly CatalogueCategory[] = [];
  @observable accessor currentCategoryIndex = 0;
  @observableRef accessor currentCategoryDevices: Catalogue = [];
  /** The brands that the user wants to see; none stands for all. */
  @observableRef accessor selectBrandNameList: readonly string[] = [];

  protected override results = {
    [DomainType.CARD_GET_DEVICES_PROFILE]: (catalogue: Catalogue | null) =>
      catalogue ? this.dealData(catalogue) : this.giveUp(),
  };

  override componentWillMount() {
    super.componentWillMount();
    // The new device is what the user came for.
    this.addListener(EventType.EVENT_TYPE_BIND_SUCCESS_PAGE_GO_BACK, () => this.pageView.goBack());
    this.getDevices();
  }

  private getDevices() {
    this.pageView.showHUDLoading();
    CardController.getInstance().getDevicesProfile(this);
  }

  private giveUp() {
    this.pageView.showWarnPopup({
      content: strings('selectDevicePage.resourceLoadFailPopContent'),
      cancelable: false,
      confirmBtnTxt: strings('selectDevicePage.resourceLoadFailPopCancelButtonTitle'),
      confirmBtnOnPress: () => this.pageView.goBack(),
    });
  }

  /**
   * Models that this app version can't show are removed before grouping, so they add nothing to
   * the categories or brands. The first category's devices fit the initial index 0; an empty
   * catalogue gives an empty grid.
   */
  private dealData(catalogue: Catalogue) {
    this.categoryList = categoriesOf(
      catalogue.filter((device) => this.currentAppVersionCanShowDevice(device.ShowMinAppVersion)),
    );
    this.currentCategoryDevices = this.categoryList[0]?.devices ?? [];
  }

  @computed get currentCategoryBrandNameList(): readonly string[] {
    return [...this.brands.keys()];
  }

  /**
   * Empty until the catalogue has arrived, so that readers need no check of their own.
   */
  private get brands(): CatalogueCategory['brands'] {
    return this.categoryList[this.currentCategoryIndex]?.brands ?? new Map();
  }

  /**
   * Pressing the current category again keeps the chosen brands. Otherwise the index must change
   * first, because `filterBrandName` reads the brands of the current category; the empty list then
   * shows them all.
   */
  @action changeCategory(index: number) {
    if (index !== this.currentCategoryIndex) {
      this.currentCategoryIndex = index;
      this.filterBrandName([]);
    }
  }

  /** `names` in any order; the devices stand together by brand, in the order of the brands. */
  @action filterBrandName(names: readonly string[]) {
    // With the brands A, B and C, the names C and A select A, C and show A's devices before C's.
    // Names unknown to the category are dropped, and if none is left, all brands are shown.
    const brands = [...this.brands].filter(([name]) => names.includes(name));
    this.selectBrandNameList = brands.map(([name]) => name);
    const shown = brands.length > 0 ? brands : [...this.brands];
    this.currentCategoryDevices = shown.flatMap(([, devices]) => devices);
  }

  select(device: DeviceProfile) {
    openBindingRoad(this, device);
  }
}
