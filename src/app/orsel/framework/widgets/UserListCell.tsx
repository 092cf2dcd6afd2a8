import { Icon } from '@components/Icon';
import { Row } from '@components/Row';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Avatar } from './Avatar';

interface UserListCellProps {
  /** URL of the avatar. */
  imageURL?: string;
  title: string;
  /** Further data, such as the phone number. */
  detail?: string;
  /** Shown in red, for an unusual state of the user such as "suspended". */
  subTitle?: string;
  /** For lists in which a user can be selected. */
  checked?: boolean;
  /** Shows an arrow, for rows that open another screen. */
  showEntryIcon?: boolean;
  /**
   * The row is read-only without this. If it returns a promise, further presses are ignored until the promise
   * settles.
   */
  onClick?: () => unknown;
}

export function UserListCell(props: UserListCellProps) {
  const { imageURL, title, detail, subTitle, checked, showEntryIcon, onClick } = props;
  return (
    <Row
      role={checked === undefined ? 'button' : 'radio'}
      checked={checked}
      onPress={onClick}
      style={styles.row}
    >
      {(isBusy) => (
        <>
          <Avatar avatar={imageURL} avatarStyle={styles.avatar} />
          <View style={styles.texts}>
            <Text style={textStyles.body}>{title}</Text>
            {detail && <Text style={textStyles.detail}>{detail}</Text>}
            {subTitle && <Text style={[textStyles.detail, styles.subTitle]}>{subTitle}</Text>}
          </View>
          {isBusy && <ActivityIndicator color={COLOR.COLOR_929292} />}
          {checked && <Icon name="check" size={22} color={COLOR.COLOR_2550F7} />}
          {showEntryIcon && !isBusy && (
            <View style={styles.arrow}>
              <Icon name="chevronRight" size={20} color={COLOR.COLOR_929292} />
            </View>
          )}
        </>
      )}
    </Row>
  );
}

const styles = StyleSheet.create({
  row: { gap: 16, minHeight: 72, paddingVertical: 12 },
  avatar: { width: 48, height: 48, borderRadius: 24 },
  texts: { flex: 1, gap: 2 },
  subTitle: { color: COLOR.COLOR_DA1111 },
  arrow: { marginRight: -6 },
});
