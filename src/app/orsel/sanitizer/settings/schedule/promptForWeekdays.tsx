import { BottomSheet } from '@components/BottomSheet';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { PopupButtons } from '@components/PopupButtons';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { strings } from '@orsel/i18n/strings';
import { action, observableRef } from 'mobx';
import { observer } from 'mobx-react';
import { ScrollView, StyleSheet } from 'react-native';
import { weekdays } from './describeTask';
import type { Week } from './TaskDraft';

export class WeekdaySelection {
  @observableRef accessor week: Week;

  constructor(week: Week) {
    this.week = week;
  }

  @action toggle(day: number): void {
    this.week = this.week.map((flag, index) => (index === day ? 1 - flag : flag));
  }
}

/** Resolves to true if the user confirms, false if they cancel, and undefined if they press the back key. */
export const promptForWeekdays = (
  { overlays: { actionSheetView } }: BaseComponent,
  selection: WeekdaySelection,
): Promise<boolean | undefined> =>
  actionSheetView.prompt((answer) => <WeekdaySheet selection={selection} answer={answer} />);

interface WeekdaySheetProps {
  selection: WeekdaySelection;
  answer: (isConfirmed: boolean) => void;
}

const WeekdaySheet = observer(function WeekdaySheet({ selection, answer }: WeekdaySheetProps) {
  const title = strings('sanitizerShutdownSettingPage.repeatTitle');
  return (
    <BottomSheet label={title} dim={0.5}>
      <Text style={[textStyles.title, styles.title]}>{title}</Text>
      <ScrollView style={styles.days}>
        {weekdays().map((name, day) => {
          const isSelected = selection.week[day] === 1;
          return (
            <NormalTextCell
              key={name}
              role="checkbox"
              title={name}
              checked={isSelected}
              onClick={() => selection.toggle(day)}
              rightIcon={() => (
                <Icon
                  name={isSelected ? 'checkboxMarked' : 'checkboxBlankOutline'}
                  color={isSelected ? COLOR.COLOR_2550F7 : COLOR.COLOR_747474}
                />
              )}
            />
          );
        })}
      </ScrollView>
      <PopupButtons
        buttons={[
          { title: strings('common.cancelTxt'), onPress: () => answer(false) },
          {
            title: strings('common.confirmTxt'),
            color: COLOR.COLOR_2550F7,
            onPress: () => answer(true),
          },
        ]}
      />
    </BottomSheet>
  );
});

const styles = StyleSheet.create({
  title: { padding: 16, textAlign: 'center' },
  days: { flexGrow: 0 },
});
