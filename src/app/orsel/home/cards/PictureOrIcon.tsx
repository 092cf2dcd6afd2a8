import { Icon, type IconName } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Picture } from '@platform/picture';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import type { CardDeviceInfoModel } from '../devices/CardDeviceInfoModel';

interface PictureOrIconProps {
  /** The card that shows it. The next list brings a new one, which tries a lost picture again. */
  card: CardDeviceInfoModel;
  address: string | undefined;
  /** Stands in for a picture that can't be had. */
  icon: IconName;
  iconSize: number;
}

/** A picture that fills its place. */
export function PictureOrIcon({ card, address, icon, iconSize }: PictureOrIconProps) {
  const [lost, setLost] = useState<Pick<PictureOrIconProps, 'card' | 'address'>>();
  const isLost = lost?.card === card && lost.address === address;
  return address && !isLost ? (
    <Picture
      address={address}
      fit="contain"
      style={styles.picture}
      onError={() => setLost({ card, address })}
    />
  ) : (
    <Icon name={icon} size={iconSize} color={COLOR.COLOR_A3A3A3} />
  );
}

const styles = StyleSheet.create({ picture: { width: '100%', height: '100%' } });
