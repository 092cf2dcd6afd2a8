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
  /** Red text after the title, for an unusual state. */
  remark?: string;
  subTitle?: string;
  /** Value on the right. */
  content?: string;
  /** If this returns a promise, further presses are ignored until the promise settles. */
  onClick?: () => unknown;
  disabled?: boolean;
  /** All roles except "button" also need `checked`. */
  role?: 'button' | 'switch' | 'radio' | 'checkbox';
  checked?: boolean;
  /** Minimum height. */
  height?: number;
  marginTop?: number;
  titleColor?: string;
  contentColor?: string;
  /** Draws a line below the row. Not needed inside a `CellGroup`. */
  needBorder?: boolean;
  /** Shows a red dot for new content. */
  showNotice?: boolean;
  leftIcon?: () => ReactNode;
  /**
   * In a row with `checked`, must show a spinner while `isBusy` is true. Other rows have their own spinner.
   */
  rightIcon?: (isBusy: boolean) => ReactNode;
  /** Shows an arrow, for rows that open another screen. */
  showEntryIcon?: boolean;
}

/** A row of a settings screen. */
export function NormalTextCell(props: NormalTextCellProps) {
  const { title, remark, subTitle, content, onClick, height = PX2DP_H(48), marginTop = 0 } = props;
  const { role, checked, disabled } = props;
  const isSelectable = checked !== undefined;
  return (
    <Row
      role={role}
      checked={checked}
      // The screen reader announces the title, then whether the row is selected, and the subtitle last.
      label={isSelectable ? title : undefined}
      hint={isSelectable ? subTitle : undefined}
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
          {isBusy && !isSelectable && <ActivityIndicator color={COLOR.COLOR_929292} />}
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
  // Prevents long content from breaking a short title in the middle of a word.
  left: { flex: 1, minWidth: 82, flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flexShrink: 1 },
  disabled: { color: COLOR.COLOR_747474 },
  remark: { color: COLOR.COLOR_DA1111 },
  content: { flexShrink: 1, maxWidth: '55%', textAlign: 'right' },
  arrow: { marginRight: -6 },
});
