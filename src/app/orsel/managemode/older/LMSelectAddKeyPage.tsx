import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { cardsTitle } from '../keys/choice/isWalletSupportedByLock';

class LMSelectAddKeyPageStore extends ManagedLockStore {
  readonly name = 'LMSelectAddKeyPageStore';
}

export class LMSelectAddKeyPage extends BaseComponent<ManagedLockStore> {
  constructor(props: ScreenProps<'selectAddKey'>) {
    super(props, new LMSelectAddKeyPageStore());
  }

  private readonly addPassword = () =>
    this.navigate('selectAddKeyUser', { authType: ble.SELECT_AUTH_PWD });

  private readonly addFinger = () =>
    this.navigate('selectAddKeyUser', { authType: ble.SELECT_AUTH_FINGER });

  private readonly addCard = () => this.navigate('selectAddCardKey', {});

  override render() {
    return (
      <Page>
        <Text style={textStyles.detail}>
          {'添加成功后，请 '}
          <Text style={highlighted}>{'退出管理模式 '}</Text>
          {'进行验证，\n验证授权是否可用。'}
        </Text>
        <CellGroup>
          <NormalTextCell
            title="密码"
            leftIcon={() => <Icon name="dialpad" />}
            onClick={this.addPassword}
          />
          <NormalTextCell
            title="指纹"
            leftIcon={() => <Icon name="fingerprint" />}
            onClick={this.addFinger}
          />
          <NormalTextCell
            title={cardsTitle()}
            leftIcon={() => <Icon name="smartCardOutline" />}
            onClick={this.addCard}
          />
        </CellGroup>
      </Page>
    );
  }
}

const highlighted = [textStyles.detail, { color: COLOR.COLOR_DA1111 }];
