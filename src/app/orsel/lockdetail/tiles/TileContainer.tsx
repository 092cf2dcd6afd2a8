import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import type { Container } from '@orsel/devices/profiles/UIProfile';
import { placeholder } from '@orsel/devices/withFullRows';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import { EmptyTile, Tile } from '@orsel/framework/detail/Tile';
import { UserCount } from '@orsel/framework/detail/UserCount';
import { strings } from '@orsel/i18n/strings';
import type { ContainerProps } from '../ContainerProps';

const { Code } = uiProfile.UI_PROFILE.DeviceDetail;

const defaultNames: Readonly<Record<string, string | undefined>> = {
  RemoteUnlock: '远程开锁',
  Otp: '临时密码',
  UserManage: '用户管理',
  RemoteOpt: '视频监控',
};

/** Tile for one feature, or an empty tile that fills a row. */
export function TileContainer({ store, container }: ContainerProps) {
  const { Category, Code: code = '', size } = container;
  if (Category === placeholder.Category) {
    return <EmptyTile />;
  }
  if (!size || !Object.hasOwn(Code, code)) {
    return null;
  }
  return (
    <Tile
      size={size}
      title={getLocalizedField(container, 'Desc') || defaultNames[code] || '未设置'}
      picture={pictureOf(container)}
      onPress={() => store.openFeature(code)}
    >
      {code === Code.UserManage && (
        <UserCount store={store} unit={strings('lockDetailPage.peopleTxt')} />
      )}
    </Tile>
  );
}

/** Some profiles define an icon for each state, but these tiles have no state. */
const pictureOf = ({ Icon }: Container) => (typeof Icon === 'object' ? Icon.Unselected : Icon);
