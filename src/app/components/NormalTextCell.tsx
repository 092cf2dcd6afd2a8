import { COLOR } from '@orsel/foundation/constants/COLOR';
import { PX2DP_H } from '@orsel/foundation/screen/scaling';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';
import { textStyles } from './textStyles';

export interface NormalTextCellProps {
  title: string;
  /** Below the title, in a line of its own. */
  subTitle?: string;
  /** At the right, in two lines at the most. */
  content?: string;
  /** Without it the row only shows. */
  onClick?: () => void;
  /** The least that it takes; a long title makes it higher. */
  height?: number;
  marginTop?: number;
  titleColor?: string;
  contentColor?: string;
  /** A line below the row. Inside a `CellGroup` the group draws the lines. */
  needBorder?: boolean;
  /** A red dot: something here is new. */
  showNotice?: boolean;
  leftIcon?: () => ReactNode;
  rightIcon?: () => ReactNode;
  /** An arrow: the row leads to another screen. */
  showEntryIcon?: boolean;
}

/** A row of a settings screen. */
export function NormalTextCell(props: NormalTextCellProps) {
  const { title, subTitle, content, onClick, height = PX2DP_H(48), marginTop = 0 } = props;
  return (
    <Pressable
      role={onClick && 'button'}
      disabled={!onClick}
      onPress={onClick}
      style={({ pressed }) => [
        styles.row,
        { minHeight: height, marginTop },
        props.needBorder && styles.border,
        pressed && styles.pressed,
      ]}
    >
      {props.leftIcon?.()}
      <View style={styles.left}>
        <View style={styles.titles}>
          <Text style={[textStyles.body, colored(props.titleColor)]}>{title}</Text>
          {subTitle !== undefined && <Text style={textStyles.caption}>{subTitle}</Text>}
        </View>
        {props.showNotice && <View style={styles.notice} />}
      </View>
      {content !== undefined && (
        <Text
          numberOfLines={2}
          style={[textStyles.detail, styles.content, colored(props.contentColor)]}
        >
          {content}
        </Text>
      )}
      {props.rightIcon?.()}
      {props.showEntryIcon && (
        <View style={styles.arrow}>
          <Icon name="chevronRight" size={20} color={COLOR.COLOR_929292} />
        </View>
      )}
    </Pressable>
  );
}

const colored = (color: string | undefined) => color !== undefined && { color };

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
    backgroundColor: COLOR.COLOR_WHITE,
  },
  border: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: COLOR.COLOR_E7E7E7 },
  pressed: { backgroundColor: COLOR.COLOR_F3F3F3 },
  left: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flexShrink: 1 },
  notice: { width: 10, height: 10, borderRadius: 5, backgroundColor: COLOR.COLOR_F93030 },
  content: { maxWidth: '70%', textAlign: 'right' },
  arrow: { marginRight: -6 },
});
