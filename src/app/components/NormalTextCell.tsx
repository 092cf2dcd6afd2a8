import { COLOR } from '@orsel/foundation/constants/COLOR';
import { PX2DP_H } from '@orsel/foundation/screen/scaling';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { BadgeDot } from './BadgeDot';
import { Icon } from './Icon';
import { Row } from './Row';
import { Text } from './Text';
import { textStyles } from './textStyles';

export interface NormalTextCellProps {
  title: string;
  /** Behind the title, in red: what is out of the ordinary. */
  remark?: string;
  /** Below the title, in a line of its own. */
  subTitle?: string;
  /** At the right. Two lines of it will do where the row leads to the rest. */
  content?: string;
  /** Without it the row only shows. A promise is waited for before the row takes a further press. */
  onClick?: () => unknown;
  /** It could be pressed at other times. */
  disabled?: boolean;
  /** Rows that are switched or chosen say so to screen readers, and whether they are on. */
  role?: 'button' | 'switch' | 'radio' | 'checkbox';
  checked?: boolean;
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
  /** What can be switched or chosen shows in it that it is busy. */
  rightIcon?: (isBusy: boolean) => ReactNode;
  /** An arrow: the row leads to another screen. */
  showEntryIcon?: boolean;
}

/** A row of a settings screen. */
export function NormalTextCell(props: NormalTextCellProps) {
  const { title, remark, subTitle, content, onClick, height = PX2DP_H(48), marginTop = 0 } = props;
  const { role, checked, disabled } = props;
  const isOption = checked !== undefined;
  return (
    <Row
      role={role}
      checked={checked}
      label={isOption ? title : undefined}
      hint={isOption ? subTitle : undefined}
      disabled={disabled}
      onPress={onClick}
      style={[styles.row, { minHeight: height, marginTop }, props.needBorder && styles.border]}
    >
      {(isBusy) => (
        <>
          {props.leftIcon?.()}
          <View style={styles.left}>
            <View style={styles.titles}>
              <Text
                style={[textStyles.body, colored(props.titleColor), disabled && styles.disabled]}
              >
                {title}
                {remark !== undefined && <Text style={styles.remark}> {remark}</Text>}
              </Text>
              {subTitle !== undefined && <Text style={textStyles.caption}>{subTitle}</Text>}
            </View>
            {props.showNotice && <BadgeDot size={10} />}
          </View>
          {content !== undefined && (
            <Text
              numberOfLines={props.showEntryIcon ? 2 : undefined}
              style={[textStyles.detail, styles.content, colored(props.contentColor)]}
            >
              {content}
            </Text>
          )}
          {props.rightIcon?.(isBusy)}
          {isBusy && !isOption && <ActivityIndicator color={COLOR.COLOR_929292} />}
          {props.showEntryIcon && !isBusy && (
            <View style={styles.arrow}>
              <Icon name="chevronRight" size={20} color={COLOR.COLOR_929292} />
            </View>
          )}
        </>
      )}
    </Row>
  );
}

const colored = (color: string | undefined) => color !== undefined && { color };

const styles = StyleSheet.create({
  row: { gap: 12, paddingVertical: 8 },
  border: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: COLOR.COLOR_E7E7E7 },
  // No long content may break a title such as "Nickname" in the middle of the word.
  left: { flex: 1, minWidth: 82, flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flexShrink: 1 },
  disabled: { color: COLOR.COLOR_747474 },
  remark: { color: COLOR.COLOR_DA1111 },
  content: { flexShrink: 1, maxWidth: '55%', textAlign: 'right' },
  arrow: { marginRight: -6 },
});
