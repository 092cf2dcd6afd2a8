import { Icon, type IconName } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Picture } from '@platform/picture';
import { runInAction } from 'mobx';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { failedPictures } from '../store/failedPictures';

interface PictureOrIconProps {
  address: string | undefined;
  /** Stands in for a picture that can't be had. */
  icon: IconName;
  iconSize: number;
}

/** A picture that fills its place. */
export const PictureOrIcon = observer(function PictureOrIcon({
  address,
  icon,
  iconSize,
}: PictureOrIconProps) {
  const state = address && failedPictures.get(address);
  return (
    <>
      {(!address || state) && <Icon name={icon} size={iconSize} color={COLOR.COLOR_A3A3A3} />}
      {address && state !== 'lost' && (
        <Picture
          address={address}
          fit="contain"
          style={[styles.picture, state && styles.sought]}
          onLoad={() => runInAction(() => failedPictures.delete(address))}
          onError={() => runInAction(() => failedPictures.set(address, 'lost'))}
        />
      )}
    </>
  );
});

const styles = StyleSheet.create({
  picture: { width: '100%', height: '100%' },
  sought: { position: 'absolute', opacity: 0 },
});
