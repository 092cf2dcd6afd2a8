import { useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PlayBadge } from './PlayBadge';
import { RemoteImage } from './RemoteImage';

interface HttpImageProps {
  imageUrl?: string;
  /** Accessibility label. */
  label?: string;
  /** For videos, which can be opened even if the preview fails to load. */
  showVideoIcon?: boolean;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
  onError?: () => void;
}

/** A photo or the preview of a video. Photos can be pressed only after they have loaded. */
export function HttpImage(props: HttpImageProps) {
  const { imageUrl = '', label, showVideoIcon = false, style = styles.defaultSize } = props;
  const [loadedUrl, setLoadedUrl] = useState<string>();
  const canPress = showVideoIcon || loadedUrl === imageUrl;
  return (
    <Pressable
      accessible={props.onPress !== undefined}
      role={props.onPress && 'button'}
      aria-label={label}
      disabled={!props.onPress || !canPress}
      onPress={props.onPress}
    >
      <RemoteImage
        uri={imageUrl}
        resizeMode="contain"
        style={style}
        onLoad={() => setLoadedUrl(imageUrl)}
        onError={props.onError}
      />
      {showVideoIcon && (
        <View style={[style, styles.overPicture]}>
          <PlayBadge />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  defaultSize: { width: 30, height: 30, borderRadius: 15, marginRight: 15 },
  overPicture: { position: 'absolute', alignItems: 'center', justifyContent: 'center' },
});
