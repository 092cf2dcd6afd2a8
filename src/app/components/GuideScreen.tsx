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
  /** The addresses of the pictures; several follow one another by themselves. */
  pictures: readonly string[];
  pictureHeight?: number;
  /** For a single picture. It doesn't look as if it could be pressed. */
  onPressPicture?: () => void;
  title?: string;
  text?: string;
  buttonTitle: string;
  /**
   * May give a promise: the button takes no second press as long as the user waits for its end. Without it
   * there is no button: the screen waits for what the title says.
   */
  onPress?: () => unknown;
  disabled?: boolean;
  /** What else there is to know or to choose, below the text. */
  children?: ReactNode;
  /** Above the content, such as a title bar of the screen's own. */
  header?: ReactNode;
}

/** Fills a screen that shows how something is done, before the button that goes on from there. */
export function GuideScreen(props: GuideScreenProps) {
  const { pictures, title, text, children, header } = props;
  const { buttonTitle, onPress, disabled, onPressPicture } = props;
  const window = useWindowDimensions();
  const width = window.width - 2 * MARGIN;
  // Small phones keep room for what is to be read.
  const { pictureHeight: height = Math.min(285, 0.36 * window.height) } = props;
  const [first] = pictures;
  const picture = first && (
    <CacheImage source={{ uri: first }} resizeMode="contain" style={{ height }} />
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

/** That of a page. */
const MARGIN = 16;

const styles = StyleSheet.create({ title: { textAlign: 'center' } });
