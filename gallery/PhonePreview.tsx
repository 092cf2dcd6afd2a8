import { Button } from '@components/Button';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { OverlayLayer } from '@orsel/framework/overlay/OverlayLayer';
import type { ScreenCoreProps } from '@orsel/framework/screen/ScreenCore';
import { setLanguage } from '@orsel/i18n/strings';
import { setSimulatedPhone } from '@platform/simulated/phone';
import { android, ios } from '@simulator/phone/phoneModels';
import { isValidElement, type ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { allExamples } from './allExamples';
import { choiceFromUrl } from './choice';

class PhoneStore extends ManagedLockStore {
  readonly name = 'PhoneStore';
}

/** Shows one example on a screen of the app. Some examples need a store that can manage a lock. */
export class PhonePreview extends BaseComponent<PhoneStore, ScreenCoreProps> {
  private readonly choice = choiceFromUrl();
  /** `element` is undefined for examples that open a popup. */
  override state: { element?: ReactElement } = {};

  constructor(props: ScreenCoreProps) {
    super(props, new PhoneStore());
    setLanguage(this.choice?.language ?? 'en');
    setSimulatedPhone(this.choice?.os === 'ios' ? ios : android);
  }

  override componentDidMount() {
    super.componentDidMount();
    this.show();
  }

  private show = () => {
    const { group = '', example = '' } = this.choice ?? {};
    const element = allExamples[group]?.[example]?.(this);
    this.setState({ element: isValidElement(element) ? element : undefined });
  };

  override render() {
    return (
      <View style={[styles.phone, { paddingBottom: bottomInset() }]}>
        {this.state.element ?? (
          <View style={styles.screen}>
            <Text style={textStyles.body}>{this.choice?.example}</Text>
            <Button kind="quiet" title="Show it again" onPress={this.show} />
          </View>
        )}
        <OverlayLayer />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  phone: { flex: 1, backgroundColor: COLOR.COLOR_WHITE },
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 20 },
});
