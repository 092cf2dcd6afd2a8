/*
 * Lists a fixed set of models, with pictures from the catalogue, which starts to load when the
 * screen mounts. Pressing a model waits for the catalogue if necessary, finds the profile and
 * calls the model's own `open` function with it. A model that the catalogue lacks still gets a
 * cell, and its `open` receives undefined.
 */
import { Page } from '@components/Page';
import { cards } from '@orsel/devices/CardController';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { Loadable } from '@orsel/framework/Loadable';
import type { ScreenProps } from '@orsel/framework/routes';
import { ModelCell } from '@orsel/home/older/catalogue/ModelCell';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { olderModels } from './olderModels';

class SelectLockPageStore extends BasePageStore {
  readonly name = 'SelectLockPageStore';
  readonly catalogue = new Loadable(this, () => cards().getDevicesProfile());

  override componentDidMount(): void {
    this.catalogue.load();
  }

  /** One profile can belong to several models, such as "L7/L7X". */
  findProfile(model: string) {
    // The first test finds names that contain a slash themselves, such as "L7/L7X". The second
    // finds "F8H" in "F8/F8H/F8H Pro", and compares whole parts, so "F8H" wouldn't match a profile
    // that is only for the "F8H Pro".
    return this.catalogue.value?.find(
      ({ DeviceModel = '' }) => DeviceModel === model || DeviceModel.split('/').includes(model),
    );
  }

  async selectModel({ model, open }: (typeof olderModels)[number]) {
    // The user can press before the catalogue has arrived. Opening at once would then pass no
    // profile even for a model that has one.
    if (!this.catalogue.value) {
      await this.showLoadingWhile(this.catalogue.load());
    }
    if (!this.hasUserLeft) {
      open(this.pageView, this.findProfile(model));
    }
  }
}

/** Old version of the screen for choosing a lock model, with a fixed list. */
@observer
export class SelectLockPage extends BaseComponent<SelectLockPageStore, ScreenProps<'selectLock'>> {
  constructor(props: ScreenProps<'selectLock'>) {
    super(props, new SelectLockPageStore());
  }

  override render() {
    const { store } = this;
    return (
      <Page>
        <View style={styles.models}>
          {olderModels.map((entry) => (
            <ModelCell
              key={entry.model}
              name={`Tolvin ${entry.model}`}
              picture={store.findProfile(entry.model)?.Resources?.DeviceAddIcon}
              size={100}
              onPress={() => store.selectModel(entry)}
            />
          ))}
        </View>
      </Page>
    );
  }
}

const styles = StyleSheet.create({ models: { flexDirection: 'row', flexWrap: 'wrap' } });
