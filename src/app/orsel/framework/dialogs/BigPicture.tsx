import { Backdrop } from '@components/Backdrop';
import { Base64Image } from '@components/Base64Image';
import { CloseButton } from '@components/CloseButton';
import { useEnterExitAnimation } from '@components/useEnterExitAnimation';
import { PX2DP_H, PX2DP_W } from '@orsel/foundation/screen/scaling';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface BigPictureProps {
  imageUrl: string;
  /** Some locks have their camera mounted sideways. */
  isRotated: boolean;
  onClose: () => void;
}

/** Shows a photo that a lock has taken. */
export function BigPicture({ imageUrl, isRotated, onClose }: BigPictureProps) {
  const width = PX2DP_W(350);
  const height = PX2DP_W(400);
  const size = isRotated
    ? { width: height, height: width, transform: [{ rotate: '90deg' }] }
    : { width, height };
  return (
    <Backdrop
      label={strings('lockDynamicPage.captureRecordTitle')}
      opacity={useEnterExitAnimation()}
      style={[styles.backdrop, { paddingTop: PX2DP_H(100) }]}
    >
      <View style={[styles.frame, { width, height }]}>
        <Base64Image imageUrl={imageUrl} style={size} />
      </View>
      <View style={styles.close}>
        <CloseButton label={strings('common.closeTxt')} onPress={onClose} />
      </View>
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  backdrop: { alignItems: 'center' },
  frame: { alignItems: 'center', justifyContent: 'center' },
  close: { marginTop: 36 },
});
