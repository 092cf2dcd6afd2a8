import { BadgeDot } from '@components/BadgeDot';
import { Icon } from '@components/Icon';
import { Touchable } from '@components/Touchable';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';

interface DetailsButtonProps {
  label: string;
  hasUpdate: boolean;
  onPress: () => void;
}

/** The header button of a device screen that opens the information about the device. */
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
      <View style={styles.badge}>
        <BadgeDot />
      </View>
    )}
  </Touchable>
);

const styles = StyleSheet.create({
  badge: { position: 'absolute', top: 10, right: 8 },
});
