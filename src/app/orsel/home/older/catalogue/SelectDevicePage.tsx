/*
 * Renders the catalogue from one store, which the constructor creates. The category column, the
 * brand button and the grid get their data from it, and the brand filter opens in an overlay that
 * writes the confirmed choice back. The class is an observer, so a change of the categories or
 * brands in the store also decides again whether the column and the button appear.
 */
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { BrandFilter } from './BrandFilter';
import { BrandFilterButton } from './BrandFilterButton';
import { CategoryColumn } from './CategoryColumn';
import { ModelGrid } from './ModelGrid';
import { SelectDevicePageStore } from './SelectDevicePageStore';

/** The device catalogue, where the user selects the model to add. */
@observer
export class SelectDevicePage extends BaseComponent<SelectDevicePageStore> {
  /**
   * Field initialisers run after `super()` returns, so the store that the constructor passes up is
   * available here.
   */
  private readonly brandFilterView = new OverlaySlot(this.store);

  constructor(props: ScreenProps) {
    super(props, new SelectDevicePageStore());
  }

  readonly showBrandFilterView = (): void => {
    this.brandFilterView.show(
      <BrandFilter
        brands={this.store.currentCategoryBrandNameList}
        selected={this.store.selectBrandNameList}
        onConfirm={(brands) => {
          // Confirming no brands at all brings back all models of the category.
          this.store.filterBrandName(brands);
          this.hiddenBrandFilterView();
        }}
        onClose={this.hiddenBrandFilterView}
      />,
      this.hiddenBrandFilterView,
    );
  };

  /** Hides the filter. */
  private readonly hiddenBrandFilterView = () => this.brandFilterView.hide();

  override render() {
    const { store } = this;
    // With a single category there is nothing to choose, so the grid gets the full width and
    // larger pictures: 130 instead of 96 before scaling.
    const hasCategoryColumn = store.categoryList.length > 1;
    return (
      <Page fill backgroundColor={COLOR.COLOR_WHITE}>
        <View style={styles.columns}>
          {hasCategoryColumn && <CategoryColumn store={store} />}
          <View style={styles.models}>
            {store.currentCategoryBrandNameList.length > 1 && (
              <BrandFilterButton
                brands={store.selectBrandNameList}
                onPress={this.showBrandFilterView}
              />
            )}
            <ModelGrid store={store} isWide={!hasCategoryColumn} />
          </View>
        </View>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  columns: { flex: 1, flexDirection: 'row' },
  models: { flex: 1 },
});
