import { TOAST_DURATION_MS } from '@orsel/framework/hud/toasts';
import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { promptForWifiPassword } from '@orsel/framework/widgets/promptForWifiPassword';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable, observableRef, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { HotSpot, OwnHotSpot } from '../../logic/records/HotSpot';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { SanitizerReplyData } from '../../logic/SanitizerMessage';
import { SanitizerReturnCode } from '../../logic/SanitizerReturnCode';
import { SettingStore } from '../../settings/SettingStore';
import { isOpenNetwork } from './network';

const { DI_ZUO, R_M3_Ultra } = ble.DEVICE_ACCESSORY_TYPE;
/** Milliseconds in which the accessory looks around, or joins a network. */
const JOIN_TIMEOUT_MS = 15_000;
/** The screen shows by itself that it waits. */
const looking = { hasOwnIndicator: true, timeoutMs: JOIN_TIMEOUT_MS };
/** The answer tells how the accessory fares, and not only that it has understood. */
const JOIN_RESULT = 1;

type JoinAnswer = SanitizerReplyData<typeof ble.CMD_SEND_WIFI_INFO_ACK>;

/** The Wi-Fi network of the accessory in which a sanitizer sits. */
export class SanitizerSelectWifiListPageStore extends SettingStore {
  readonly name = 'SanitizerSelectWifiListPageStore';
  /** Over the network that the accessory is to leave, nobody could tell it where to go next. */
  protected override readonly worksOverCloud = false;
  /** The accessory's own, or the one that it has last tried to join. */
  @observableRef accessor current: OwnHotSpot | undefined;
  @observable accessor isConnected = false;
  /** The strongest first. Nothing before the accessory has told them. */
  @observableRef accessor networks: readonly HotSpot[] | undefined;
  @observable accessor hasFailed = false;
  private attempt: OwnHotSpot | undefined;
  /** `join` tells what comes of it. */
  private pendingNetwork: OwnHotSpot | undefined;
  /** By the name of the network. Only these are ever shown: others may use the sanitizer too. */
  private readonly typedPasswords = new Map<string, string>();

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: ({ retCode, systemInfo: { accessory } }) => {
      if (retCode === 0 && accessory !== DI_ZUO && accessory !== R_M3_Ultra) {
        this.leaveUnplugged();
      }
    },
    // Some accessories join after everybody has stopped waiting.
    [ble.CMD_SEND_WIFI_INFO_ACK]: (answer) => this.onJoining(answer),
  };

  constructor(private readonly params: ParamsOf<'sanitizerSelectWifiListPage'>) {
    super();
  }

  override componentDidMount(): void {
    const { deviceInfo, isBinding } = this.params;
    if (isBinding) {
      this.untilUnmount(() => sanitizers().disConnected(deviceInfo.macAddr));
    }
    this.refresh();
  }

  /** First the network that the accessory uses, then those that it could use. */
  @actionBound async refresh(): Promise<void> {
    this.hasFailed = false;
    const code = ble.CMD_GET_DEVICE_WIFI_INFO_ACK;
    const answer = await this.sendCommand(() => sanitizers().getCurrWiFiInfo(), code, looking);
    if (answer?.retCode === 0 && answer.wifiInfo) {
      this.setCurrentNetwork(answer.wifiInfo);
    }
    const networks = answer && (await this.findNetworks());
    runInAction(() => {
      this.networks = networks ?? this.networks;
      this.hasFailed = !networks;
    });
  }

  @action private setCurrentNetwork(network: OwnHotSpot) {
    // What was joined here counts before the sanitizer's status tells it.
    const isJoinedHere = this.isConnected && network.hotSpotName === this.current?.hotSpotName;
    const { networkState } = this.params.deviceInfo;
    this.isConnected = isJoinedHere || networkState === ble.NET_WORK_STATE.CONNECTED;
    this.current = network;
  }

  /** They come in pages. Nothing when they don't, and then the user knows. */
  private async findNetworks(): Promise<readonly HotSpot[] | undefined> {
    const found: HotSpot[] = [];
    const last = await this.sendCommand(
      () => sanitizers().getWiFiList(),
      ble.CMD_GET_WIFI_LIST_ACK,
      {
        isAnswer(page) {
          if (page.retCode !== 0 || page.wifiList === undefined) {
            return page.retCode !== 0;
          }
          found.push(...page.wifiList);
          return page.index === page.total - 1;
        },
        ...looking,
      },
    );
    if (last && last.retCode !== 0) {
      this.pageView.showTip(strings('sanitizerWiFiListPage.getWifiListFailedMsg'));
    }
    return last?.retCode === 0 ? found.sort((one, other) => other.rssi - one.rssi) : undefined;
  }

  @actionBound async choose(network: HotSpot): Promise<void> {
    if (isOpenNetwork(network)) {
      await this.join({ ...network, hotSpotPwd: '' });
    } else {
      await this.promptForPassword(network);
    }
  }

  /** Without a new password the one that the accessory has will do. */
  @actionBound async rejoin(): Promise<void> {
    if (this.current) {
      await this.promptForPassword(this.current, this.current.hotSpotPwd);
    }
  }

  private async promptForPassword({ hotSpotName, authMode }: HotSpot | OwnHotSpot, known = '') {
    const typed = await promptForWifiPassword(this.pageView, {
      title: hotSpotName,
      placeholder: strings('sanitizerWiFiListPage.passwordInputPlaceholder'),
      value: this.typedPasswords.get(hotSpotName),
      cancelText: strings('sanitizerWiFiListPage.cancelButtonTitle'),
      confirmText: strings('sanitizerWiFiListPage.connectButtonTitle'),
    });
    if (typed !== undefined) {
      this.typedPasswords.set(hotSpotName, typed);
      await this.join({ hotSpotName, hotSpotPwd: typed || known, authMode });
    }
  }

  /** One that the user has typed in whole, and may want to correct. */
  @actionBound joinHiddenNetwork(network: OwnHotSpot): Promise<void> {
    this.typedPasswords.set(network.hotSpotName, network.hotSpotPwd);
    return this.join(network);
  }

  @actionBound async join(network: OwnHotSpot): Promise<void> {
    const { hotSpotName, hotSpotPwd, authMode } = network;
    this.pendingNetwork = network;
    const answer = await this.sendCommand(
      () => {
        this.startJoining(network);
        return sanitizers().sendNetworkInfo(hotSpotName, hotSpotPwd, authMode);
      },
      ble.CMD_SEND_WIFI_INFO_ACK,
      {
        isAnswer: isJoinResult,
        timeoutMs: JOIN_TIMEOUT_MS,
        message: strings('sanitizerWiFiListPage.configWifiLoading'),
        timeoutMessage: strings('sanitizerWiFiListPage.connectFailedMsg'),
        messageIfUserLeft: (late) =>
          strings('done.about', { name: hotSpotName, end: resultText(late) }),
      },
    );
    if (this.pendingNetwork === network) {
      this.pendingNetwork = undefined;
    }
    if (answer) {
      this.showResult(answer);
    }
  }

  @action private startJoining(network: OwnHotSpot) {
    this.attempt = network;
    this.isConnected = false;
  }

  private onJoining(answer: JoinAnswer) {
    if (!this.attempt || answer.retCode === SanitizerReturnCode.WIFI_JOIN_PENDING) {
      return;
    }
    this.current = this.attempt;
    if (isJoinResult(answer)) {
      this.isConnected = hasJoined(answer);
      if (!this.pendingNetwork) {
        this.showResult(answer);
      }
    }
  }

  private showResult(answer: JoinAnswer) {
    if (isRefusal(answer)) {
      this.pageView.showTip(resultText(answer));
    } else {
      this.pageView.showHUDMessage(resultText(answer));
    }
  }

  private leaveUnplugged() {
    const { deviceModel: name } = this.params.deviceInfo;
    this.pageView.showHUDMessage(
      strings('sanitizerWiFiListPage.accessoryIsUnplugged', { name }),
      TOAST_DURATION_MS.LONG,
    );
    this.pageView.goBack();
  }
}

const isRefusal = ({ retCode }: JoinAnswer) =>
  retCode !== SanitizerReturnCode.SUCCESS && retCode !== SanitizerReturnCode.WIFI_JOIN_PENDING;

const isJoinResult = (answer: JoinAnswer) =>
  isRefusal(answer) ||
  (answer.retCode === SanitizerReturnCode.SUCCESS && answer.dataType === JOIN_RESULT);

const hasJoined = (answer: JoinAnswer | undefined) =>
  answer?.retCode === SanitizerReturnCode.SUCCESS &&
  answer.dataType === JOIN_RESULT &&
  answer.result === 0;

const resultText = (answer: JoinAnswer | undefined) =>
  hasJoined(answer)
    ? strings('sanitizerWiFiListPage.connectSuccessMsg')
    : strings('sanitizerWiFiListPage.connectFailedMsg');
