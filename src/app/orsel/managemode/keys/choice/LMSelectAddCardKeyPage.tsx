/*
 * Lists the kinds of card key that the managed lock's profile offers and this app can add. The
 * title and the list both use `availableCards`, so the wallet is named in the title exactly when
 * it is in the list. A choice leads straight to adding the key if the route already brings a user,
 * and otherwise to the choice of a user first.
 */
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import type { CardKeyKind } from '@orsel/devices/profiles/UIProfile';
import { isHuaWeiRom, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { StateView } from '@orsel/framework/widgets/StateView';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { addableCardTypes } from '../../addableKeyTypes';
import { openAddKeyPage } from '../../openAddKeyPage';
import { isWalletSupportedByLock } from './isWalletSupportedByLock';

class LMSelectAddCardKeyPageStore extends ManagedLockStore {
  readonly name = 'LMSelectAddCardKeyPageStore';
}

function availableCards(): readonly CardKeyKind[] {
  // Without a profile the list is empty, and the page shows its empty state.
  const cards = managedLock().UIProfile?.BleManage?.AuthKey ?? [];
  // `choose` and `render` look up `addableCardTypes` by category without a check, so they depend
  // on this filter.
  return cards.filter(
    // The profile may contain types that this app version doesn't know.
    ({ Category }) =>
      Object.hasOwn(addableCardTypes, Category) &&
      (Category !== 'HuaWeiWallet' || isWalletSupportedByLock()),
  );
}

export class LMSelectAddCardKeyPage extends BaseComponent<
  LMSelectAddCardKeyPageStore,
  ScreenProps<'selectAddCardKey'>
> {
  /**
   * Static, so it can't use the page's instance and reads the managed lock again.
   */
  static navigationOptions(): StackNavigationOptions {
    const hasWallet = availableCards().some(({ Category }) => Category === 'HuaWeiWallet');
    return { title: hasWallet ? '添加华为钱包门钥匙/门卡' : '添加门卡' };
  }

  constructor(props: ScreenProps<'selectAddCardKey'>) {
    super(props, new LMSelectAddCardKeyPageStore());
  }

  private readonly choose = (authKeyModel: CardKeyKind) => {
    const { lockUser } = this.props.params;
    const { authType, name: keyTypeName } = addableCardTypes[authKeyModel.Category];
    // Carries both the app's own `authType` and the entry from the lock's profile, because the
    // following pages receive the whole selection as parameters.
    const key = { authType, authKeyModel, keyTypeName };
    // The user is already known, so the page for choosing one is skipped.
    if (lockUser) {
      openAddKeyPage(this, { lockUser, ...key });
    } else if (authKeyModel.Category === 'HuaWeiWallet' && !isiOS() && !isHuaWeiRom()) {
      // Only Huawei phones have this wallet. An iPhone can continue: it shows a QR code for a Huawei phone.
      this.navigate('uNSupportHuaweiKey');
    } else {
      this.navigate('selectAddKeyUser', key);
    }
  };

  override render() {
    const cards = availableCards();
    return (
      <Page>
        {cards.length === 0 && <StateView state="empty" icon="smartCardOutline" text="暂无门卡" />}
        <CellGroup>
          {cards.map((card) => {
            // The profile's own text takes precedence over the app's name for the type, while the
            // icon comes from the app. The category is the React key, so each may occur only once
            // in the profile.
            const { name, icon } = addableCardTypes[card.Category];
            return (
              <NormalTextCell
                key={card.Category}
                title={card.Text ?? name}
                leftIcon={() => <Icon name={icon} />}
                onClick={() => this.choose(card)}
              />
            );
          })}
        </CellGroup>
      </Page>
    );
  }
}
