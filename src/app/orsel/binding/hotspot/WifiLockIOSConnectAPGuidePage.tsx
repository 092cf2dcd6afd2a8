/*
 * Guides the user through joining the lock's hotspot by hand, with a button that opens the
 * system's Wi-Fi view. The page itself only displays text and forwards the press. Its store hands
 * the route parameters to `lockLogin` on mounting and leaves the rest of the connection to
 * `HotspotLockStore`. The notes are fixed texts for each language, so no state of the store
 * affects what is rendered.
 */
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { HotspotGuide } from '../HotspotGuide';
import type { NearbyLockParams } from '../keypad/NearbyLockParams';
import type { NotesByLanguage } from '../LocalizedNotes';
import { HotspotLockStore } from './HotspotLockStore';

/**
 * Merges the route into the framework's table, without which
 * `ScreenProps<'wifiLockIOSConnectAPGuidePage'>` wouldn't compile.
 * `WifiLockConnectApGuidePageStore` also opens this route after a failed join, and removes
 * `connectApInfo` from its parameters first.
 */
declare module '@orsel/framework/routes' {
  interface RouteParams {
    wifiLockIOSConnectAPGuidePage: NearbyLockParams;
  }
}

class WifiLockIOSConnectAPGuidePageStore extends HotspotLockStore {
  readonly name = 'WifiLockIOSConnectAPGuidePageStore';

  /**
   * Starts the login before the base class does its own mounting work, so that the parameters and
   * the exit text are already in place by then. `WifiLockConnectApGuidePageStore` keeps the same
   * order.
   */
  override componentDidMount(): void {
    this.lockLogin.start(this.params, {
      // Shown if the user presses the back key while typing the management password.
      content: strings('wifiLockIOSConnectAPGuidePage.exitTip'),
    });
    super.componentDidMount();
  }
}

/**
 * Asks the user to join the lock's hotspot in the phone's settings. Used on iPhones, and on Android if the
 * app can't join the hotspot itself.
 */
export class WifiLockIOSConnectAPGuidePage extends BaseComponent<
  WifiLockIOSConnectAPGuidePageStore,
  ScreenProps<'wifiLockIOSConnectAPGuidePage'>
> {
  constructor(props: ScreenProps<'wifiLockIOSConnectAPGuidePage'>) {
    super(props, new WifiLockIOSConnectAPGuidePageStore(props.params));
  }

  /**
   * `notes` is a constant declared below the class. Reading it here works because rendering
   * happens after the module has been evaluated; reading it in a static field would throw.
   */
  override render() {
    return (
      <HotspotGuide
        deviceProfile={this.props.params.deviceProfile}
        notes={notes}
        buttonTitle={strings('wifiLockIOSConnectAPGuidePage.toWiFiPage')}
        onPress={() => lockSetup().openSystemWifiView()}
      />
    );
  }
}

/** How to keep the phone connected to the lock. Every second piece of a line is highlighted. */
const notes: NotesByLanguage = {
  zhCN: {
    heading: '注意事项:',
    lines: [
      [
        '1.如果连接过程中，手机提示该热点无法上网，是否切换，请选择',
        '“不切换”',
        '或',
        '“继续使用”',
        '；',
      ],
      ['2.如果连接后，Wi-Fi会自动断开，或长时间停留在该页面，请关闭手机的4G网络重试；'],
      ['3.', '华为手机', '进行连接操作时，请关闭手机【WLAN设置】 里的【WLAN+】。'],
      ['4.', 'iPhone', '进行连接操作时，请开启手机【', '本地网络', '】权限。'],
    ],
  },
  zhHK: {
    heading: '注意事項:',
    lines: [
      [
        '1. 連接過程中，若手機提示該熱點無法上網，是否切換，請選擇',
        '“不切換”',
        '或',
        '“繼續使用”',
        '；',
      ],
      ['2. 若連接後，Wi-Fi會自動斷開，或長時間停留在該頁面，請關閉手機的4G網絡重試；'],
      ['3. ', '華為手機', '進行連接操作時，請關閉手機【WLAN設定】裡的【WLAN+】。'],
      ['4. ', 'iPhone', '進行連接操作時，請開啟手機【', '本地網絡', '】權限。'],
    ],
  },
  en: {
    heading: 'Notes:',
    lines: [
      [
        '1. If your phone prompts "This hotspot cannot access the internet. Switch anyway?" during connection, select ',
        '"Don’t Switch"',
        ' or ',
        '"Continue Using"',
        ';',
      ],
      [
        '2. If Wi-Fi disconnects automatically or you stay on this page for too long after connecting, turn off your phone’s 4G network and try again;',
      ],
      ['3. For ', 'Huawei phones', ', disable 【WLAN+】 in 【WLAN Settings】 during connection;'],
      ['4. For ', 'iPhones', ', enable 【', 'Local Network', '】 permission during connection.'],
    ],
  },
};
