import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

interface DetailsButtonProps {
  /** Read out: the title of the screen it leads to. */
  label: string;
  /** Marks it with a red dot. */
  hasNews: boolean;
  onPress: () => void;
}

/** Stands in the header of a device's screen and leads to all that is known of the device. */
export const DetailsButton = ({ label, hasNews, onPress }: DetailsButtonProps) => (
  <Touchable label={label} onPress={onPress}>
    <Icon name="dotsHorizontal" />
    {hasNews && <View style={styles.news} />}
  </Touchable>
);

const styles = StyleSheet.create({
  news: {
    position: 'absolute',
    top: 10,
    right: 8,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: COLOR.COLOR_F93030,
  },
});
