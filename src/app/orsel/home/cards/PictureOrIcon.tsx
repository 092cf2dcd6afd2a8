import { Icon, type IconName } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Picture } from '@platform/picture';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

interface PictureOrIconProps {
  address: string | undefined;
  /** Stands in for a picture that can't be had. */
  icon: IconName;
  iconSize: number;
}

/** A picture that fills its place. */
export function PictureOrIcon({ address, icon, iconSize }: PictureOrIconProps) {
  const [broken, setBroken] = useState<string>();
  return address && address !== broken ? (
    <Picture
      address={address}
      fit="contain"
      style={styles.picture}
      onError={() => setBroken(address)}
    />
  ) : (
    <Icon name={icon} size={iconSize} color={COLOR.COLOR_A3A3A3} />
  );
}

const styles = StyleSheet.create({ picture: { width: '100%', height: '100%' } });
