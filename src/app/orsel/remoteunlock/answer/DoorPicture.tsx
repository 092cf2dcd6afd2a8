import { Base64Image } from '@components/Base64Image';
import { CacheImageReTry } from '@components/CacheImageReTry';
import { isSmallScreen } from '@orsel/foundation/screen/ScreenUtils';
import { PX2DP_H } from '@orsel/foundation/screen/scaling';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

interface DoorPictureProps {
  url: string;
  /** The cameras of D1 locks are mounted sideways. */
  isSideways: boolean;
  /** Overlay at the bottom of the picture. */
  children: ReactNode;
}

/** Picture of the visitor. */
export function DoorPicture({ url, isSideways, children }: DoorPictureProps) {
  const height = PX2DP_H(isSmallScreen() ? 300 : 411);
  return (
    <View style={[styles.frame, { height }]}>
      {isSideways ? (
        // The picture of a D1 lock may be a text file in Base64.
        <View style={styles.rotated}>
          <Base64Image isOnDark imageUrl={url} style={{ width: height, height: height / 1.53 }} />
        </View>
      ) : (
        <CacheImageReTry
          isOnDark
          source={{ uri: url }}
          resizeMode="contain"
          style={StyleSheet.absoluteFill}
        />
      )}
      <View style={styles.foot}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center' },
  rotated: { transform: [{ rotate: '90deg' }] },
  foot: { position: 'absolute', bottom: 12, left: 0, right: 0, alignItems: 'center' },
});
