import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { Avatar } from '@orsel/framework/widgets/Avatar';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { UpdateAvatarPageStore } from './UpdateAvatarPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    updateAvatar:
      | { type: 'userAvatar' }
      | {
          type: 'lockUserAvatar';
          lockInfo: CardDeviceInfoModel;
          lockUserName: string;
          avatar?: string;
        };
  }
}

@observer
export class UpdateAvatarPage extends BaseComponent<
  UpdateAvatarPageStore,
  ScreenProps<'updateAvatar'>
> {
  constructor(props: ScreenProps<'updateAvatar'>) {
    super(props, new UpdateAvatarPageStore(props.params));
  }

  override render() {
    const { store } = this;
    return (
      <Page
        header={
          <Avatar
            avatar={store.avatarSource}
            avatarStyle={styles.picture}
            defaultImage={<Icon name="account" size={160} color={COLOR.COLOR_WHITE} />}
          />
        }
      >
        <Button
          title={strings('updateAvatarPage.takePhoto')}
          onPress={() => store.pick('camera')}
        />
        <Button
          kind="quiet"
          title={strings('updateAvatarPage.fromAlbum')}
          onPress={() => store.pick('album')}
        />
      </Page>
    );
  }
}

const styles = StyleSheet.create({ picture: { width: '100%', aspectRatio: 1 } });
