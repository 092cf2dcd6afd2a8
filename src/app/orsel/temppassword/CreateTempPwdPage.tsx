import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { OptionGroup } from '@components/OptionGroup';
import { Page } from '@components/Page';
import { SwitchCell } from '@components/SwitchCell';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { pickerData } from '@orsel/lockfamilies/temppwd/pickerData';
import { observer } from 'mobx-react';
import { CreateTempPwdPageStore } from './CreateTempPwdPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** `managePwd`: the lock's own password, from which the temporary one is generated. */
    createTempPwd: { lockInfo: CardDeviceInfoModel; managePwd: string };
  }
}

/** Lets the user choose when a temporary password is valid. */
@observer
export class CreateTempPwdPage extends BaseComponent<
  CreateTempPwdPageStore,
  ScreenProps<'createTempPwd'>
> {
  constructor(props: ScreenProps<'createTempPwd'>) {
    super(props, new CreateTempPwdPageStore(props.params));
  }

  override render() {
    const { store } = this;
    return (
      <Page footer={<Button title="生成临时密码" onPress={store.create} />}>
        <OptionGroup
          title="生效时间"
          options={[
            { value: false, title: '现在' },
            { value: true, title: '指定时间', subTitle: '（以手机时区为准）' },
          ]}
          selected={store.startsLater}
          onSelect={store.setStartsLater}
        />
        <CellGroup>
          <NormalTextCell
            title="生效时间"
            content={store.start}
            disabled={!store.startsLater}
            showEntryIcon={store.startsLater}
            onClick={store.chooseStart}
          />
          <NormalTextCell
            title="有效期限"
            subTitle="（自生效时间起）"
            content={pickerData.data[store.period]}
            showEntryIcon
            onClick={store.choosePeriod}
          />
          <SwitchCell title="一次性密码" value={store.isOneTime} onValueChange={store.setOneTime} />
        </CellGroup>
      </Page>
    );
  }
}
