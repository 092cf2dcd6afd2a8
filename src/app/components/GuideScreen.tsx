import type { ReactNode } from 'react';
import { Pressable, StyleSheet, useWindowDimensions } from 'react-native';
import { Button } from './Button';
import { CacheImage } from './CacheImage';
import { Page } from './Page';
import { SwiperSlide } from './SwiperSlide';
import { Text } from './Text';
import { textStyles } from './textStyles';
import { WaitingBar } from './WaitingBar';

interface GuideScreenProps {
  /** URLs. Several pictures are shown as a slideshow. */
  pictures: readonly string[];
  pictureHeight?: number;
  /**
   * For hidden functions, such as the engineer mode. Screen readers don't announce the picture as a button.
   * Ignored in a slideshow.
   */
  onPressPicture?: () => void;
  title?: string;
  text?: string;
  buttonTitle: string;
  /** Without this, a spinner and the text `buttonTitle` replace the button. */
  onPress?: () => unknown;
  disabled?: boolean;
  children?: ReactNode;
  header?: ReactNode;
}

/** A full-screen instruction with pictures, a text and a button to continue. */
export function GuideScreen(props: GuideScreenProps) {
  const { pictures, title, text, children, header } = props;
  const { buttonTitle, onPress, disabled, onPressPicture } = props;
  const window = useWindowDimensions();
  const width = window.width - 2 * MARGIN;
  // Leaves enough room for the text on small phones.
  const { pictureHeight: height = Math.min(285, 0.36 * window.height) } = props;
  const [firstUrl] = pictures;
  const picture = firstUrl && (
    <CacheImage source={{ uri: firstUrl }} resizeMode="contain" style={{ height }} />
  );
  return (
    <Page
      header={header}
      footer={
        onPress ? (
          <Button title={buttonTitle} onPress={onPress} disabled={disabled} />
        ) : (
          <WaitingBar title={buttonTitle} />
        )
      }
      backgroundColor="#FFFFFF"
    >
      {title !== undefined && (
        <Text role="heading" style={[textStyles.heading, styles.title]}>
          {title}
        </Text>
      )}
      {pictures.length > 1 ? (
        <SwiperSlide data={pictures.map((uri) => ({ uri }))} width={width} height={height} />
      ) : onPressPicture ? (
        <Pressable accessible={false} focusable={false} onPress={onPressPicture}>
          {picture}
        </Pressable>
      ) : (
        picture
      )}
      {text !== undefined && <Text style={textStyles.body}>{text}</Text>}
      {children}
    </Page>
  );
}

/** Same as in `Page`. */
const MARGIN = 16;

const styles = StyleSheet.create({ title: { textAlign: 'center' } });
