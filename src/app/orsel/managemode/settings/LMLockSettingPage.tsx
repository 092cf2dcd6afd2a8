import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { observer } from 'mobx-react';

class LMLockSettingPageStore extends ManagedLockStore {
  readonly name = 'LMLockSettingPageStore';
}

const rows = [
  'settingDate',
  'lockSoundSetting',
  'settingOpenLockConfig',
  'settingPwdAndSafe',
  'lockAbout',
] as const;

@observer
export class LMLockSettingPage extends BaseComponent<ManagedLockStore> {
  constructor(props: ScreenProps) {
    super(props, new LMLockSettingPageStore());
  }

  override render() {
    const hasNewFirmware = tolvinLocks().isNewVersionF8Lock();
    return (
      <Page>
        <CellGroup>
          {rows.map((name) => (
            <NormalTextCell
              key={name}
              title={routeTable[name].title}
              showNotice={name === 'lockAbout' && hasNewFirmware}
              showEntryIcon
              onClick={() => this.navigate(name)}
            />
          ))}
        </CellGroup>
      </Page>
    );
  }
}
