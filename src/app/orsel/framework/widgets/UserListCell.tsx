import { Icon } from '@components/Icon';
import { Row } from '@components/Row';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Avatar } from './Avatar';

interface UserListCellProps {
  imageURL?: string;
  title: string;
  detail?: string;
  /** Shown in red, for an unusual state of the user such as "suspended". */
  subTitle?: string;
  checked?: boolean;
  /** Shows an arrow, for rows that open another screen. */
  showEntryIcon?: boolean;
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
