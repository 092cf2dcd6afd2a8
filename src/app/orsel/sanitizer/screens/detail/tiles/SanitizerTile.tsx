import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { placeholder } from '@orsel/devices/withFullRows';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import { EmptyTile, Tile } from '@orsel/framework/detail/Tile';
import { UserCount } from '@orsel/framework/detail/UserCount';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { ContainerProps } from '../ContainerProps';
import { handleTilePress } from './handleTilePress';
import { tileAppearance } from './tileAppearance';

const { Code } = uiProfile.UI_PROFILE.DeviceDetail;

/** A tile for a feature of the sanitizer. Opens a screen or acts as a switch. */
export const SanitizerTile = observer(function SanitizerTile({ store, container }: ContainerProps) {
  const { Category, Code: code = '', size } = container;
  if (Category === placeholder.Category) {
    return <EmptyTile />;
  }
  if (!size || !Object.hasOwn(Code, code)) {
    return null;
  }
  const { isLive, isOverBle } = store.connection;
  const unit = strings('sanitizerDeviceDetailPage.peopleTxt');
  const { picture, isEnabled, isOn, note } = tileAppearance(container, {
    status: store.shownStatus,
    isLive,
    isOverBle,
    hasVersion: !!store.deviceInfo.deviceVersions,
  });
  return (
    <Tile
      size={size}
      // The fallback means "not set".
      title={getLocalizedField(container, 'Desc') || '未设置'}
      picture={picture}
      note={note}
      checked={isOn}
      disabled={!isEnabled}
      onPress={() => handleTilePress(store, container)}
    >
      {code === Code.ShareUsers && isLive && (
        // For example "用户 3人" in Chinese, and "Users: 3" in English, where `unit` is empty.
        <UserCount store={store} unit={unit} separator={unit ? '' : ':'} />
      )}
    </Tile>
  );
});
