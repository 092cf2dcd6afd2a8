import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Log_W } from '@orsel/foundation/log/Log';
import { Picture } from '@platform/picture';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from './Icon';
import { useRetryOnReconnect } from './useRetryOnReconnect';

const RETRY_DELAY_MS = 2000;

interface RemoteImageProps {
  /** Without one there is nothing to wait for: the picture has failed. */
  uri: string | undefined;
  resizeMode: 'cover' | 'contain';
  style: StyleProp<ViewStyle>;
  /** How often it is asked for, with two seconds between. */
  maxAttempts?: number;
  /** Stands in for a picture that can't be had. */
  failureIcon?: IconName;
  /** It stands on black. */
  isOnDark?: boolean;
  /** An icon or the like, which has no ground of its own: its place stays empty until it is there. */
  isTransparent?: boolean;
  onLoad?: () => void;
  onError?: () => void;
}

/** A picture that shows once it is whole. Until then its place is kept, so that nothing moves. */
export function RemoteImage(props: RemoteImageProps) {
  const {
    uri,
    resizeMode,
    style,
    maxAttempts = 1,
    failureIcon = 'imageOffOutline',
    ...others
  } = props;
  const [known, setKnown] = useState(uri);
  const [attempt, setAttempt] = useState(1);
  const [state, setState] = useState<'loading' | 'waitingToRetry' | 'loaded' | 'failed'>('loading');

  if (known !== uri) {
    setKnown(uri);
    setAttempt(1);
    // The former picture stays until the new one is there.
    if (state !== 'loaded') {
      setState('loading');
    }
  }

  const retry = useCallback(() => {
    setAttempt((last) => last + 1);
    setState('loading');
  }, []);
  useEffect(() => {
    if (state !== 'waitingToRetry') {
      return;
    }
    const timer = setTimeout(retry, RETRY_DELAY_MS);
    return () => clearTimeout(timer);
  }, [state, retry]);
  useRetryOnReconnect(state === 'failed', retry);

  const hasFailed = !uri || state === 'failed';
  // After the drawing: whoever hears it may draw all of this anew.
  const notifyError = useEffectEvent(() => others.onError?.());
  useEffect(() => {
    if (hasFailed) {
      notifyError();
    }
  }, [hasFailed]);

  const isShown = uri && state === 'loaded';
  const hasPlaceholder = hasFailed || (!isShown && !others.isTransparent);
  return (
    <View
      style={[
        style,
        styles.frame,
        hasPlaceholder && [styles.place, others.isOnDark && styles.dark],
      ]}
    >
      {hasPlaceholder && (
        <Icon name={hasFailed ? failureIcon : 'imageOutline'} color={COLOR.COLOR_A3A3A3} />
      )}
      {!hasFailed && (
        <Picture
          key={attempt}
          url={uri}
          fit={resizeMode}
          style={[StyleSheet.absoluteFill, !isShown && styles.hidden]}
          onLoad={() => {
            setState('loaded');
            others.onLoad?.();
          }}
          onError={() => {
            // What follows the path may be a signature.
            Log_W('A picture could not be loaded', uri.split('?')[0], attempt);
            setState(attempt < maxAttempts ? 'waitingToRetry' : 'failed');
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
