import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Picture } from '@platform/picture';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { isSideways } from './snapRotation';

interface RotatedPictureProps {
  url: string;
  /** In degrees. */
  rotation: number;
  /** Size after the rotation. */
  width: number;
  height: number;
}

/** Shows a picture from the lock's camera upright. */
export function RotatedPicture({ url, rotation, width, height }: RotatedPictureProps) {
  const [state, setState] = useState<'loading' | 'loaded' | 'failed'>('loading');
  if (state === 'failed') {
    return <Icon name="imageOffOutline" size={100} color={COLOR.COLOR_777777} />;
  }
  const size = isSideways(rotation) ? { width: height, height: width } : { width, height };
  return (
    <View style={[styles.frame, { width, height }]}>
      {state === 'loading' && <ActivityIndicator color={COLOR.COLOR_WHITE} />}
      <Picture
        url={url}
        fit="contain"
        style={[styles.picture, size, { transform: [{ rotate: `${rotation}deg` }] }]}
        onLoad={() => setState('loaded')}
        onError={() => setState('failed')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center' },
  picture: { position: 'absolute' },
});
