import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { InfoRow } from '@orsel/framework/information/InfoRow';
import type { NavigationOptions } from '@orsel/framework/navigationOptions';
import { OverlaySlot } from '@orsel/framework/overlay/OverlaySlot';
import type { ScreenProps } from '@orsel/framework/routes';
import { FirmwareNotice } from '../prompts/FirmwareNotice';
import { DeviceInfoToolPageStore } from './DeviceInfoToolPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    deviceInfoTool: { headerTitle: string; infoList: readonly InfoRow[] };
  }
}

/** Shows information about a device as a list. */
export class DeviceInfoToolPage extends BaseComponent<
  DeviceInfoToolPageStore,
  ScreenProps<'deviceInfoTool'>
> {
  static readonly navigationOptions: NavigationOptions<'deviceInfoTool'> = ({ headerTitle }) => ({
    title: headerTitle,
  });

  private readonly updateAlert = new OverlaySlot(this.store);

  constructor(props: ScreenProps<'deviceInfoTool'>) {
    super(props, new DeviceInfoToolPageStore(props.params.infoList));
  }

  showUpdateAlert(version: LockVersion): void {
    this.updateAlert.show(
      <FirmwareNotice version={version} close={this.hidenUpdateAlert} />,
      this.hidenUpdateAlert,
    );
  }

  /** Hides the notice about a firmware update. */
  hidenUpdateAlert = (): void => this.updateAlert.hide();

  override render() {
    return (
      <Page>
        <CellGroup>
          {this.store.infoList.map((row) => (
            <NormalTextCell
              key={row.title}
              title={row.title}
              content={row.value}
              showNotice={row.extParams?.type === 'popNewVersion'}
              onClick={() => this.press(row)}
            />
          ))}
        </CellGroup>
      </Page>
    );
  }

  private press(row: InfoRow) {
    switch (row.extParams?.type) {
      case 'copy':
        this.store.copy(row);
        break;
      case 'callPhone':
        this.store.call(row);
        break;
      case 'openBrowser':
        this.store.openBrowser(row);
        break;
      case 'popNewVersion':
        this.showUpdateAlert(row.extParams.data);
        break;
    }
  }
}
