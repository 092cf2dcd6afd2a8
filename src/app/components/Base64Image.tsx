import { Log_W } from '@orsel/foundation/log/Log';
import { httpRequest } from '@platform/http';
import { useEffect, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { RemoteImage } from './RemoteImage';

interface Base64ImageProps {
  /** Of a picture; or, when it ends in "txt", of a text that holds a PNG in Base64. */
  imageUrl?: string | null;
  /** Read out in place of the picture, where it can be pressed. */
  label?: string;
  resizeMode?: 'cover' | 'contain';
  style?: StyleProp<ViewStyle>;
  /** It stands on black. */
  isOnDark?: boolean;
  onPress?: () => void;
}

/** A photo of a lock's record. */
export function Base64Image(props: Base64ImageProps) {
  const { label, resizeMode = 'contain', style = styles.usual, onPress } = props;
  // The cloud says null where there is none.
  const imageUrl = props.imageUrl ?? '';
  const isText = imageUrl.endsWith('txt');
  const decodedImage = useImageFromText(isText ? imageUrl : undefined);
  const [broken, setBroken] = useState<string>();
  return (
    <Pressable
      accessible={onPress !== undefined}
      role={onPress && 'button'}
      aria-label={label}
      disabled={!onPress || (broken === imageUrl && !isText)}
      onPress={onPress}
    >
      <RemoteImage
        uri={isText ? decodedImage : imageUrl}
        resizeMode={resizeMode}
        style={style}
        isOnDark={props.isOnDark}
        failureIcon={isText ? 'imageOutline' : 'imageOffOutline'}
        onError={() => setBroken(imageUrl)}
      />
    </Pressable>
  );
}

/** Nothing until the text is there. */
function useImageFromText(url: string | undefined): string | undefined {
  const [picture, setPicture] = useState<string>();
  useEffect(() => {
    setPicture(undefined);
    if (!url) {
      return;
    }
    let isCurrent = true;
    fetchImageText(url).then(
      (text) => isCurrent && setPicture(text),
      (failure) => Log_W('A picture could not be fetched', failure),
    );
    return () => {
      isCurrent = false;
    };
  }, [url]);
  return picture;
}

async function fetchImageText(url: string): Promise<string> {
  const headers = { 'Content-Type': 'text/plain' };
  const { status, bodyString } = await httpRequest({ url, method: 'GET', headers });
  if (status < 200 || status > 299) {
    throw new Error(`The server answered ${status}`);
  }
  return `data:image/png;base64,${bodyString}`;
}

const styles = StyleSheet.create({
  usual: { width: 30, height: 30, borderRadius: 15, marginRight: 15 },
});
