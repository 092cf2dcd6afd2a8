import { Pressable } from 'react-native';
import { CacheImage } from './CacheImage';
import { Carousel } from './Carousel';

interface SwiperSlideProps {
  data: readonly { uri: string }[];
  width: number;
  height: number;
  onClick?: (index: number) => void;
}

/** A whole slideshow, not a single slide. The user can also swipe the pictures. */
export function SwiperSlide({ data, width, height, onClick }: SwiperSlideProps) {
  return (
    <Carousel
      autoPlay
      width={width}
      pages={data.map((source, index) => (
        <Pressable
          // biome-ignore lint/suspicious/noArrayIndexKey: the same picture may occur twice.
          key={index}
          accessible={onClick !== undefined}
          role={onClick && 'button'}
          disabled={!onClick}
          onPress={() => onClick?.(index)}
        >
          <CacheImage source={source} resizeMode="contain" style={{ width, height }} />
        </Pressable>
      ))}
    />
  );
}
