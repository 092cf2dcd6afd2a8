import { Base64Image } from '@components/Base64Image';
import { StyleSheet } from 'react-native';
import type { BaseComponent } from '../BaseComponent';

interface RecordPhotoProps {
  imageUrl: string | undefined;
  /** Whose record it is. */
  label: string;
  /** Where it is shown when it is pressed. */
  screen: BaseComponent;
}

/** What the camera of a D1 lock saw, at the end of a record's row. */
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
  // The camera lies on its side.
  photo: { width: 44, height: 44, transform: [{ rotate: '90deg' }] },
});
