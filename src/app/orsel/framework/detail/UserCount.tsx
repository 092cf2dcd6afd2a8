import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';

interface UserCountProps {
  store: { readonly userListArray: readonly unknown[] | undefined };
  /** What follows the number. */
  unit: string;
  /** Between the tile's name and the number. */
  mark?: string;
}

/** How many users the device has, beside the name of their tile; nothing while nobody knows. */
export const UserCount = observer(function UserCount({ store, unit, mark = '' }: UserCountProps) {
  const { userListArray: users } = store;
  if (!users) {
    return null;
  }
  // The joiner keeps a Chinese unit on the number's line.
  const count = `${mark}  ${users.length}\u2060${unit}`;
  return <Text style={[textStyles.detail, styles.count]}>{count}</Text>;
});

const styles = StyleSheet.create({ count: { color: COLOR.COLOR_747474 } });
