import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';

interface UserCountProps {
  store: { readonly userListArray: readonly unknown[] | undefined };
  unit: string;
  separator?: string;
}

/** The number of users, on the tile that opens the user list. */
export const UserCount = observer(function UserCount({
  store,
  unit,
  separator = '',
}: UserCountProps) {
  const { userListArray: users } = store;
  if (!users) {
    return null;
  }
  // The word joiner prevents a line break between the number and a Chinese unit.
  const count = `${separator}  ${users.length}\u2060${unit}`;
  return <Text style={[textStyles.detail, styles.count]}>{count}</Text>;
});

const styles = StyleSheet.create({ count: { color: COLOR.COLOR_747474 } });
