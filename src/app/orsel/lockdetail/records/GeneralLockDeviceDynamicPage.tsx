import { Icon } from '@components/Icon';
import { Tabs } from '@components/Tabs';
import { Touchable } from '@components/Touchable';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import type { PagedList } from '@orsel/framework/widgets/PagedList';
import {
  type DeviceDynamicRecord,
  RecordList,
} from '@orsel/generallock/records/DeviceDynamicRecord';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { ChosenDay } from './ChosenDay';
import { GeneralLockDeviceDynamicPageStore } from './GeneralLockDeviceDynamicPageStore';
import { Pager } from './Pager';
import { RecordListView } from './RecordListView';
import { sixMonthsBefore } from './sixMonthsBefore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalLockDeviceDynamicPage: {
      lockInfo: CardDeviceInfoModel;
      /** There are alarms that the user has not seen. */
      hasUnreadWarning?: boolean;
      /** The list to begin with: a `RecordList`. */
      currentRecordType?: number;
      /** Runs when the screen closes. */
      reloadData?: () => void;

      // The screen's own, for its header
      showSelectDateIcon?: boolean;
      selectDate?: () => void;
    };
  }
}

const { OPERATE, CAPTURE, ALARM } = RecordList;

interface ShownList {
  /** Its `RecordList`. */
  type: number;
  title: string;
  list: PagedList<DeviceDynamicRecord>;
  emptyText: string;
  endText?: string;
}

@observer
export class GeneralLockDeviceDynamicPage extends BaseComponent<
  GeneralLockDeviceDynamicPageStore,
  ScreenProps<'generalLockDeviceDynamicPage'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({
    showSelectDateIcon,
    selectDate,
  }: ParamsOf<'generalLockDeviceDynamicPage'>): StackNavigationOptions {
    return {
      headerRight: () =>
        showSelectDateIcon &&
        selectDate && (
          <Touchable
            label={strings('sanitizerSleepModeSettingPage.datePickerTitle')}
            onPress={selectDate}
          >
            <Icon name="calendarMonthOutline" />
          </Touchable>
        ),
    };
  }

  constructor(props: ScreenProps<'generalLockDeviceDynamicPage'>) {
    super(props, new GeneralLockDeviceDynamicPageStore(props.params));
    this.whenClosed(props.params.reloadData);
  }

  override componentDidMount() {
    super.componentDidMount();
    this.showCalendarButton();
  }

  /** Only what was done can be narrowed to a day. */
  private showCalendarButton() {
    this.props.navigation.setParams({
      selectDate: this.selectDate,
      showSelectDateIcon: this.store.recordType === OPERATE,
    });
  }

  private selectDate = () => {
    const { operateRecords } = this.store;
    const now = new Date();
    this.showCalendarPopup({
      defaultSelectDate: operateRecords.day ?? now,
      minDate: sixMonthsBefore(now),
      maxDate: now,
      onSelect: (day) => operateRecords.showDay(day),
    });
  };

  private choose(type: number) {
    this.store.changeRecordType(type);
    this.showCalendarButton();
  }

  override render() {
    const { recordType, showUnreadMark, operateRecords } = this.store;
    const lists = this.lists();
    const chosen = lists.findIndex(({ type }) => type === recordType);
    return (
      <View style={styles.whole}>
        <Tabs
          tabs={lists.map(({ title, type }) => ({
            title,
            isMarked: type === ALARM && showUnreadMark,
          }))}
          chosen={chosen}
          onChoose={(index) => this.choose(lists[index]?.type ?? OPERATE)}
        />
        {recordType === OPERATE && operateRecords.day && (
          <ChosenDay day={operateRecords.day} onClear={() => operateRecords.refresh()} />
        )}
        <Pager
          index={Math.max(chosen, 0)}
          pages={lists.map(({ list, emptyText, endText }) => () => (
            <RecordListView screen={this} list={list} emptyText={emptyText} endText={endText} />
          ))}
        />
      </View>
    );
  }

  private lists(): readonly ShownList[] {
    const { operateRecords, captureRecords, warningRecords } = this.store;
    const operated = {
      type: OPERATE,
      title: strings('lockDynamicPage.operationRecordTitle'),
      list: operateRecords,
      emptyText: strings('lockDynamicPage.noOperationRecordTitle'),
      endText: strings(
        operateRecords.day
          ? 'lockDynamicPage.noMoreDataTitle'
          : 'lockDynamicPage.onlyShowLast30DaysRecordTitle',
      ),
    };
    const captured = {
      type: CAPTURE,
      title: strings('lockDynamicPage.captureRecordTitle'),
      list: captureRecords,
      emptyText: strings('lockDynamicPage.noCaptureRecordTitle'),
    };
    const alarms = {
      type: ALARM,
      title: strings('lockDynamicPage.warningRecordTitle'),
      list: warningRecords,
      emptyText: strings('lockDynamicPage.noWarningRecordTitle'),
    };
    return this.store.hasPictureCaptureFeature ? [operated, captured, alarms] : [operated, alarms];
  }
}

const styles = StyleSheet.create({
  whole: { flex: 1, backgroundColor: COLOR.COLOR_WHITE },
});
