import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet } from 'react-native';

interface HeaderButtonProps {
  title: string;
  /** Of the screen, which puts it there with `setParams`. */
  onPress: (() => unknown) | undefined;
}

/** What a screen is about to do, as a word at the right end of its header. */
export function HeaderButton({ title, onPress }: HeaderButtonProps) {
  return (
    <Touchable onPress={() => onPress?.()}>
      <Text style={[textStyles.body, styles.title]}>{title}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  title: { paddingHorizontal: 6, color: COLOR.COLOR_2550F7 },
});
