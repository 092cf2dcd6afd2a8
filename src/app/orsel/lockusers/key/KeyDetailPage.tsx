import { Button } from '@components/Button';
import { Icon, type IconName } from '@components/Icon';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { LockUserKey, LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { StaleDataBanner } from '@orsel/framework/lock/StaleDataBanner';
import { suspensionState } from '@orsel/framework/lock/suspensionState';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { KeyDetailPageStore } from './KeyDetailPageStore';
import { keyName } from './keyLabels';
import { keyActions } from './keyTexts';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    keyDetail: {
      data: LockUserKey;
      userInfo: Pick<LockUserRow, 'userName'>;
      lockInfo: CardDeviceInfoModel;
      /** Icon and title of the key type. */
      icon: IconName;
      title: string;
    };
  }
}

/** Shows a lock user's phone or card, and disables or enables it remotely. */
@observer
export class KeyDetailPage extends BaseComponent<KeyDetailPageStore, ScreenProps<'keyDetail'>> {
  // Must be a method: Babel breaks decorated classes with static fields.
  static navigationOptions({ title }: ParamsOf<'keyDetail'>): StackNavigationOptions {
    return { title };
  }

  constructor(props: ScreenProps<'keyDetail'>) {
    super(props, new KeyDetailPageStore(props.params));
  }

  override render() {
    const { suspension, liveData } = this.store;
    const { data, icon } = this.props.params;
    const key = liveData.value ?? data;
    const { label, button } = keyActions[suspensionState(key)];
    return (
      <Page
        header={<StaleDataBanner data={liveData} />}
        onRefresh={liveData.refresh}
        footer={
          suspension.canToggle(key) && (
            <Button kind="quiet" title={button} onPress={suspension.toggle} />
          )
        }
      >
        <View style={styles.head}>
          <Icon name={icon} size={48} color={COLOR.COLOR_2550F7} />
          <Text role="heading" style={[textStyles.title, styles.name]}>
            {keyName(key)}
            {label && <Text style={styles.label}>{label}</Text>}
          </Text>
          <Text style={textStyles.detail}>{key.sn}</Text>
        </View>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: 8, paddingVertical: 24 },
  name: { textAlign: 'center' },
  label: { color: COLOR.COLOR_DA1111 },
});
