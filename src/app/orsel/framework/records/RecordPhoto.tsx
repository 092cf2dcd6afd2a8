import { Base64Image } from '@components/Base64Image';
import { StyleSheet } from 'react-native';
import type { BaseComponent } from '../BaseComponent';

interface RecordPhotoProps {
  imageUrl: string | undefined;
  label: string;
  screen: BaseComponent;
}

/** A photo from the camera of a D1 lock, at the end of a record row. */
export function RecordPhoto({ imageUrl, label, screen }: RecordPhotoProps) {
  return (
    <Base64Image
      imageUrl={imageUrl}
      label={label}
      style={styles.photo}
      onPress={imageUrl ? () => screen.showBigPicView(imageUrl) : undefined}
    />
  );
}

const styles = StyleSheet.create({
  // The camera is mounted sideways.
  photo: { width: 44, height: 44, transform: [{ rotate: '90deg' }] },
});
