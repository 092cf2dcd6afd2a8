import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Log_W } from '@orsel/foundation/log/Log';
import { Picture } from '@platform/picture';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from './Icon';
import { useRetryOnReconnect } from './useRetryOnReconnect';

const RETRY_DELAY_MS = 2000;

interface RemoteImageProps {
  /** Undefined or an empty string counts as a failed load. */
  uri: string | undefined;
  resizeMode: 'cover' | 'contain';
  style: StyleProp<ViewStyle>;
  maxAttempts?: number;
  failureIcon?: IconName;
  isOnDark?: boolean;
  /** True for pictures with a transparent background. They show no grey placeholder while loading. */
  isTransparent?: boolean;
  onLoad?: () => void;
  onError?: () => void;
}

/** A picture from the network. Reserves its space while loading, to prevent a layout shift. */
export function RemoteImage(props: RemoteImageProps) {
  const {
    uri,
    resizeMode,
    style,
    maxAttempts = 1,
    failureIcon = 'imageOffOutline',
    ...others
  } = props;
  const [previousUri, setPreviousUri] = useState(uri);
  const [attempt, setAttempt] = useState(1);
  const [state, setState] = useState<'loading' | 'waitingToRetry' | 'loaded' | 'failed'>('loading');

  if (previousUri !== uri) {
    setPreviousUri(uri);
    setAttempt(1);
    // Keeps showing the previous picture until the new one has loaded.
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
  // Runs in an effect, because `onError` may update the parent, which React doesn't allow during rendering.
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
        hasPlaceholder && [styles.placeholder, others.isOnDark && styles.dark],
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
            // Omits the query, which may contain a signature.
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
  placeholder: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLOR.COLOR_F0F0F0,
  },
  dark: { backgroundColor: COLOR.COLOR_333333 },
  hidden: { opacity: 0 },
});
