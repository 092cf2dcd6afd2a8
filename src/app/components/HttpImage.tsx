import { useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PlayBadge } from './PlayBadge';
import { RemoteImage } from './RemoteImage';

interface HttpImageProps {
  imageUrl?: string;
  /** Accessibility label. */
  label?: string;
  /** Marks the picture as a video. A video can be opened even if its picture fails to load. */
  showVideoIcon?: boolean;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
  onError?: () => void;
}

/** A picture that can be pressed once it has loaded. */
export function HttpImage(props: HttpImageProps) {
  const { imageUrl = '', label, showVideoIcon = false, style = styles.usual } = props;
  const [loaded, setLoaded] = useState<string>();
  const isOpen = showVideoIcon || loaded === imageUrl;
  return (
    <Pressable
      accessible={props.onPress !== undefined}
      role={props.onPress && 'button'}
      aria-label={label}
      disabled={!props.onPress || !isOpen}
      onPress={props.onPress}
    >
      <RemoteImage
        uri={imageUrl}
        resizeMode="contain"
        style={style}
        onLoad={() => setLoaded(imageUrl)}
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
  usual: { width: 30, height: 30, borderRadius: 15, marginRight: 15 },
  overPicture: { position: 'absolute', alignItems: 'center', justifyContent: 'center' },
});
