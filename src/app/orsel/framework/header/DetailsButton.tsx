import { BadgeDot } from '@components/BadgeDot';
import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface DetailsButtonProps {
  /** Read out: the title of the screen it leads to. */
  label: string;
  /** Marks it with a red dot. */
  hasUpdate: boolean;
  onPress: () => void;
}

/** Stands in the header of a device's screen and leads to all that is known of the device. */
export const DetailsButton = ({ label, hasUpdate, onPress }: DetailsButtonProps) => (
  <Touchable
    label={
      hasUpdate
        ? `${label}, ${strings('sanitizerInfoPage.firmwareHasNewVersionItemSubtitle')}`
        : label
    }
    onPress={onPress}
  >
    <Icon name="dotsHorizontal" />
    {hasUpdate && (
      <View style={styles.news}>
        <BadgeDot />
      </View>
    )}
  </Touchable>
);

const styles = StyleSheet.create({
  news: { position: 'absolute', top: 10, right: 8 },
});
