import { Base64Image } from '@components/Base64Image';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { StyleSheet } from 'react-native';

interface RecordPhotoProps {
  imageUrl: string | undefined;
  /** Where it is shown when it is pressed. */
  screen: BaseComponent;
}

/** What the camera of a D1 lock saw, at the end of a record's row. */
export function RecordPhoto({ imageUrl, screen }: RecordPhotoProps) {
  return (
    <Base64Image
      imageUrl={imageUrl}
      style={styles.photo}
      onPress={imageUrl ? () => screen.showBigPicView(imageUrl) : undefined}
    />
  );
}

const styles = StyleSheet.create({
  // The camera lies on its side.
  photo: { width: 44, height: 44, transform: [{ rotate: '90deg' }] },
});
