import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { Pressable, StyleSheet, View } from 'react-native';
import { Avatar } from './Avatar';

interface UserListCellProps {
  /** Of the avatar. */
  imageURL?: string;
  title: string;
  /** What is out of the ordinary with this user. */
  subTitle?: string;
  onClick?: () => void;
}

/** A row of a list of users. */
export function UserListCell({ imageURL, title, subTitle, onClick }: UserListCellProps) {
  return (
    <Pressable
      role={onClick && 'button'}
      disabled={!onClick}
      onPress={onClick}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Avatar avatar={imageURL} avatarStyle={styles.avatar} />
      <View style={styles.texts}>
        <Text style={textStyles.body}>{title}</Text>
        {subTitle && <Text style={[textStyles.detail, styles.subTitle]}>{subTitle}</Text>}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: 75,
    paddingHorizontal: 16,
    paddingVertical: 12,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  pressed: { backgroundColor: COLOR.COLOR_F3F3F3 },
  avatar: { width: 50, height: 50, borderRadius: 25 },
  texts: { flex: 1 },
  subTitle: { color: COLOR.COLOR_DA1111 },
});
