/*
 * Shows a card with one month of days, where the user picks a date and then confirms or cancels.
 * The displayed month and the picked date are separate states: paging through months keeps the
 * date, and picking a day keeps the month. The month switch and the day grid get the same two
 * limits. A picked day stays inside this component until the confirm button passes it to the
 * parent.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import { strings } from '@orsel/i18n/strings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Backdrop } from '../Backdrop';
import { PopupButtons } from '../PopupButtons';
import { CARD_RADIUS } from '../RADIUS';
import { useEnterExitAnimation } from '../useEnterExitAnimation';
import { Days } from './Days';
import { MonthSwitch } from './MonthSwitch';
import { firstOfMonth, monthName } from './months';

interface CalendarProps {
  defaultSelectDate?: Date;
  minDate?: Date;
  maxDate?: Date;
  cancelText?: string;
  confirmText?: string;
  onSelect: (date: Date) => void;
  onCancel: () => void;
}

/** A date picker. The parent has to close it in `onSelect` and `onCancel`. */
export function Calendar(props: CalendarProps) {
  // Kept in state, so that the default limits stay the same across renders, even past midnight.
  const [now] = useState(() => new Date());
  const { defaultSelectDate = now, minDate = now, onSelect, onCancel } = props;
  // A day that doesn't exist ten years later rolls over: February 29, 2024 gives March 1, 2034.
  const { maxDate = new Date(now.getFullYear() + 10, now.getMonth(), now.getDate()) } = props;
  const { cancelText = strings('common.cancelTxt') } = props;
  const { confirmText = strings('common.confirmTxt') } = props;
  // Confirming without a pick returns this initial date with its own time of day, whereas picked
  // days are at noon.
  const [date, setDate] = useState(defaultSelectDate);
  const [month, setMonth] = useState(() => firstOfMonth(defaultSelectDate));
  return (
    <Backdrop
      label={monthName(month)}
      dim={0.5}
      opacity={useEnterExitAnimation()}
      style={styles.backdrop}
    >
      <View style={[styles.card, { marginBottom: bottomInset() + 20 }]}>
        <MonthSwitch month={month} minDate={minDate} maxDate={maxDate} onChange={setMonth} />
        <Days month={month} minDate={minDate} maxDate={maxDate} date={date} onPick={setDate} />
        <PopupButtons
          buttons={[
            { title: cancelText, onPress: onCancel },
            {
              title: confirmText,
              color: COLOR.COLOR_2550F7,
              onPress: () => onSelect(date),
            },
          ]}
        />
      </View>
    </Backdrop>
  );
}

const styles = StyleSheet.create({
  backdrop: { alignItems: 'center', justifyContent: 'flex-end' },
  card: {
    width: '90%',
    maxWidth: 420,
    borderRadius: CARD_RADIUS,
    overflow: 'hidden',
    backgroundColor: COLOR.COLOR_WHITE,
  },
});
