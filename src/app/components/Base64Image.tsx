import { Log_W } from '@orsel/foundation/log/Log';
import { httpRequest } from '@platform/http';
import { useEffect, useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { RemoteImage } from './RemoteImage';

interface Base64ImageProps {
  /** URL of an image, or of a ".txt" file that contains a Base64-encoded PNG. */
  imageUrl?: string | null;
  /** Accessibility label; needed if `onPress` is set. */
  label?: string;
  resizeMode?: 'cover' | 'contain';
  style?: StyleProp<ViewStyle>;
  isOnDark?: boolean;
  onPress?: () => void;
}

/** A photo taken by a lock. D1 locks may store it as a text file. */
export function Base64Image(props: Base64ImageProps) {
  const { label, resizeMode = 'contain', style = styles.defaultSize, onPress } = props;
  const imageUrl = props.imageUrl ?? '';
  const isTextFile = imageUrl.endsWith('txt');
  const decodedImage = useImageFromText(isTextFile ? imageUrl : undefined);
  const [failedUrl, setFailedUrl] = useState<string>();
  return (
    <Pressable
      accessible={onPress !== undefined}
      role={onPress && 'button'}
      aria-label={label}
      // Until a text file is downloaded, `RemoteImage` reports an error. That must not disable the button.
      disabled={!onPress || (failedUrl === imageUrl && !isTextFile)}
      onPress={onPress}
    >
      <RemoteImage
        uri={isTextFile ? decodedImage : imageUrl}
        resizeMode={resizeMode}
        style={style}
        isOnDark={props.isOnDark}
        // Also shown while a text file is being downloaded, so it must not look like an error.
        failureIcon={isTextFile ? 'imageOutline' : 'imageOffOutline'}
        onError={() => setFailedUrl(imageUrl)}
      />
    </Pressable>
  );
}

/** Downloads a text file and returns its image as a data URL, or undefined until it is loaded. */
function useImageFromText(url: string | undefined): string | undefined {
  const [dataUrl, setDataUrl] = useState<string>();
  useEffect(() => {
    setDataUrl(undefined);
    if (!url) {
      return;
    }
    let isCurrent = true;
    fetchAsDataUrl(url).then(
      (fetchedUrl) => isCurrent && setDataUrl(fetchedUrl),
      (failure) => Log_W('A picture could not be fetched', failure),
    );
    return () => {
      isCurrent = false;
    };
  }, [url]);
  return dataUrl;
}

async function fetchAsDataUrl(url: string): Promise<string> {
  const headers = { 'Content-Type': 'text/plain' };
  const { status, bodyString } = await httpRequest({ url, method: 'GET', headers });
  if (status < 200 || status > 299) {
    throw new Error(`The server answered ${status}`);
  }
  return `data:image/png;base64,${bodyString}`;
}

const styles = StyleSheet.create({
  defaultSize: { width: 30, height: 30, borderRadius: 15, marginRight: 15 },
});
