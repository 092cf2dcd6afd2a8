/*
 * Lays out a guide with pictures, text and further content that scroll together, above a single
 * button. The button sits outside the scroll view, so it stays in place however long the content
 * is.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from './Button';
import { SwiperSlide } from './SwiperSlide';
import { Text } from './Text';
import { textStyles } from './textStyles';

interface SlideGuideProps {
  /**
   * With an empty array the slideshow is left out and the text moves to the top.
   */
  slides: readonly { uri: string }[];
  slideWidth: number;
  slideHeight: number;
  text?: string;
  buttonTitle: string;
  onPress: () => void;
  /** What else there is to know, below the text. */
  children?: ReactNode;
}

/** Shows how something is done on the device, before the button that goes on from there. */
export function SlideGuide(props: SlideGuideProps) {
  const { slides, slideWidth, slideHeight, text, buttonTitle, onPress, children } = props;
  return (
    <View style={styles.whole}>
      <ScrollView contentContainerStyle={styles.content}>
        {slides.length > 0 && <SwiperSlide data={slides} width={slideWidth} height={slideHeight} />}
        {text !== undefined && <Text style={[textStyles.body, styles.text]}>{text}</Text>}
        {children}
      </ScrollView>
      <View style={styles.foot}>
        <Button title={buttonTitle} onPress={onPress} />
      </View>
    </View>
  );
}

/**
 * `content` centers its children, so `text` needs `stretch` to take the full width and start at
 * the left edge of the column.
 */
const styles = StyleSheet.create({
  whole: { flex: 1 },
  content: { alignItems: 'center', gap: 20, padding: 20 },
  text: { alignSelf: 'stretch' },
  foot: { paddingHorizontal: 20, paddingTop: 8, paddingBottom: 20 },
});
