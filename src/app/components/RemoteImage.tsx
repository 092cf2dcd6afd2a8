import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Log_W } from '@orsel/foundation/log/Log';
import { Picture } from '@platform/picture';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from './Icon';
import { useReconnected } from './useRetryOnReconnect';

const PAUSE = 2000;

interface RemotePictureProps {
  /** Without one there is nothing to wait for: the picture has failed. */
  address: string | undefined;
  fit: 'cover' | 'contain';
  style: StyleProp<ViewStyle>;
  /** How often it is asked for, with two seconds between. */
  tries?: number;
  /** Stands in for a picture that can't be had. */
  failureIcon?: IconName;
  /** It stands on black. */
  atNight?: boolean;
  /** An icon or the like, which has no ground of its own: its place stays empty until it is there. */
  isDrawing?: boolean;
  onLoad?: () => void;
  onError?: () => void;
}

/** A picture that shows once it is whole. Until then its place is kept, so that nothing moves. */
export function RemotePicture(props: RemotePictureProps) {
  const { address, fit, style, tries = 1, failureIcon = 'imageOffOutline', ...others } = props;
  const [known, setKnown] = useState(address);
  const [attempt, setAttempt] = useState(1);
  const [state, setState] = useState<'loading' | 'pausing' | 'loaded' | 'failed'>('loading');

  if (known !== address) {
    setKnown(address);
    setAttempt(1);
    // The former picture stays until the new one is there.
    if (state !== 'loaded') {
      setState('loading');
    }
  }

  const askAgain = useCallback(() => {
    setAttempt((last) => last + 1);
    setState('loading');
  }, []);
  useEffect(() => {
    if (state !== 'pausing') {
      return;
    }
    const timer = setTimeout(askAgain, PAUSE);
    return () => clearTimeout(timer);
  }, [state, askAgain]);
  useReconnected(state === 'failed', askAgain);

  const hasFailed = !address || state === 'failed';
  // After the drawing: whoever hears it may draw all of this anew.
  const tellFailure = useEffectEvent(() => others.onError?.());
  useEffect(() => {
    if (hasFailed) {
      tellFailure();
    }
  }, [hasFailed]);

  const isShown = address && state === 'loaded';
  const hasPlace = hasFailed || (!isShown && !others.isDrawing);
  return (
    <View style={[style, styles.frame, hasPlace && [styles.place, others.atNight && styles.dark]]}>
      {hasPlace && (
        <Icon name={hasFailed ? failureIcon : 'imageOutline'} color={COLOR.COLOR_A3A3A3} />
      )}
      {!hasFailed && (
        <Picture
          key={attempt}
          address={address}
          fit={fit}
          style={[StyleSheet.absoluteFill, !isShown && styles.hidden]}
          onLoad={() => {
            setState('loaded');
            others.onLoad?.();
          }}
          onError={() => {
            // What follows the path may be a signature.
            Log_W('A picture could not be loaded', address.split('?')[0], attempt);
            setState(attempt < tries ? 'pausing' : 'failed');
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  place: { alignItems: 'center', justifyContent: 'center', backgroundColor: COLOR.COLOR_F0F0F0 },
  dark: { backgroundColor: COLOR.COLOR_333333 },
  hidden: { opacity: 0 },
});
