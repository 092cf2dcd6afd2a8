import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Tabs } from '@components/Tabs';
import { Touchable } from '@components/Touchable';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import type { PagedList } from '@orsel/framework/widgets/PagedList';
import { Pager } from '@orsel/framework/widgets/Pager';
import {
  type DeviceDynamicRecord,
  RecordType,
} from '@orsel/generallock/records/DeviceDynamicRecord';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { GeneralLockDeviceDynamicPageStore } from './GeneralLockDeviceDynamicPageStore';
import { RecordListView } from './RecordListView';
import { SelectedDayBar } from './SelectedDayBar';
import { sixMonthsBefore } from './sixMonthsBefore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    generalLockDeviceDynamicPage: {
      lockInfo: CardDeviceInfoModel;
      hasUnreadWarning?: boolean;
      /** The list to open first: a `RecordType`. */
      currentRecordType?: number;
    };
  }
}

const { OPERATE, CAPTURE, ALARM } = RecordType;

interface RecordTab {
  /** A `RecordType`. */
  type: number;
  title: string;
  list: PagedList<DeviceDynamicRecord>;
  emptyText: string;
  endText?: string;
}

/** All records of a General lock: operations, pictures of visitors, and alarms. */
@observer
export class GeneralLockDeviceDynamicPage extends BaseComponent<
  GeneralLockDeviceDynamicPageStore,
  ScreenProps<'generalLockDeviceDynamicPage'>
> {
  constructor(props: ScreenProps<'generalLockDeviceDynamicPage'>) {
    super(props, new GeneralLockDeviceDynamicPageStore(props.params));
  }

  /** Only the operation records can be filtered by day. */
  protected override header(): StackNavigationOptions {
    // The text key is from another screen. The text is "Select Time".
    const button = () => (
      <Touchable
        label={strings('sanitizerSleepModeSettingPage.datePickerTitle')}
        onPress={this.selectDate}
      >
        <Icon name="calendarMonthOutline" />
      </Touchable>
    );
    return { headerRight: this.store.recordType === OPERATE ? button : undefined };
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

  override render() {
    const { recordType, showUnreadMark, operateRecords } = this.store;
    const tabs = this.tabs();
    const selectedIndex = tabs.findIndex(({ type }) => type === recordType);
    return (
      <Page
        fill
        backgroundColor={COLOR.COLOR_WHITE}
        header={
          <>
            <Tabs
              tabs={tabs.map(({ title, type }) => ({
                title,
                hasBadge: type === ALARM && showUnreadMark,
              }))}
              selectedIndex={selectedIndex}
              onSelect={(index) => this.store.changeRecordType(tabs[index]?.type ?? OPERATE)}
            />
            {recordType === OPERATE && operateRecords.day && (
              // `refresh` also clears the selected day.
              <SelectedDayBar day={operateRecords.day} onClear={() => operateRecords.refresh()} />
            )}
          </>
        }
      >
        <Pager
          index={Math.max(selectedIndex, 0)}
          pages={tabs.map(({ list, emptyText, endText }) => () => (
            <RecordListView screen={this} list={list} emptyText={emptyText} endText={endText} />
          ))}
        />
      </Page>
    );
  }

  private tabs(): readonly RecordTab[] {
    const { operateRecords, captureRecords, warningRecords } = this.store;
    const operations = {
      type: OPERATE,
      title: strings('lockDynamicPage.operationRecordTitle'),
      list: operateRecords,
      emptyText: strings('lockDynamicPage.noOperationRecordTitle'),
      // Without a selected day, the list ends after 30 days. The calendar goes back six months.
      endText: strings(
        operateRecords.day
          ? 'lockDynamicPage.noMoreDataTitle'
          : 'lockDynamicPage.onlyShowLast30DaysRecordTitle',
      ),
    };
    const captures = {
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
    return this.store.hasPictureCaptureFeature
      ? [operations, captures, alarms]
      : [operations, alarms];
  }
}
