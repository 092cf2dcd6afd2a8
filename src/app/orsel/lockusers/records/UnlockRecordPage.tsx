import { Page } from '@components/Page';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { TolvinRecordRow } from '@orsel/framework/records/TolvinRecordRow';
import type { ScreenProps } from '@orsel/framework/routes';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import { TimeLine } from '@orsel/framework/widgets/TimeLine';
import { inChinese } from '@orsel/i18n/inChinese';
import { UnlockRecordPageStore } from './UnlockRecordPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    unlockRecordPage: {
      lockSn: string;
      lockInfo: CardDeviceInfoModel;
    };
  }
}

/** Unlock records of a Tolvin lock. */
export class UnlockRecordPage extends BaseComponent<
  UnlockRecordPageStore,
  ScreenProps<'unlockRecordPage'>
> {
  constructor(props: ScreenProps<'unlockRecordPage'>) {
    super(props, new UnlockRecordPageStore(props.params.lockInfo));
  }

  override render() {
    const { records, lockInfo } = this.store;
    return (
      <Page fill backgroundColor={COLOR.COLOR_WHITE}>
        <PagedListView
          list={records}
          renderRow={(record, previous) => (
            <TimeLine time={record.time} previous={previous?.time} isInChinese>
              <TolvinRecordRow record={record} card={lockInfo} isInFullList />
            </TimeLine>
          )}
          empty={{ icon: 'receiptTextOutline', text: '暂无记录' }}
          endText={inChinese.endOfList}
        />
      </Page>
    );
  }
}
