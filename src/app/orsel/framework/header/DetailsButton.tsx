import { NewsDot } from '@components/BadgeDot';
import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { strings } from '@orsel/i18n/strings';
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
  <Touchable
    label={
      hasNews
        ? `${label}, ${strings('sanitizerInfoPage.firmwareHasNewVersionItemSubtitle')}`
        : label
    }
    onPress={onPress}
  >
    <Icon name="dotsHorizontal" />
    {hasNews && (
      <View style={styles.news}>
        <NewsDot />
      </View>
    )}
  </Touchable>
);

const styles = StyleSheet.create({
  news: { position: 'absolute', top: 10, right: 8 },
});
