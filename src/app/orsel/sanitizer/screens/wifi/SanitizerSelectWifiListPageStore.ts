import { TOAST_DURATION_MS } from '@orsel/framework/hud/toasts';
import type { SanitizerMessageHandlers } from '@orsel/framework/manage/ManagedSanitizerStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { promptForWifiPassword } from '@orsel/framework/widgets/promptForWifiPassword';
import { strings } from '@orsel/i18n/strings';
import { action, actionBound, observable, observableRef, runInAction } from 'mobx';
import { BleConstant as ble } from '../../logic/BleConstant';
import type { AvailableNetwork, NetworkCredentials } from '../../logic/records/wifiNetworks';
import { sanitizers } from '../../logic/SanitizerLocalController';
import type { SanitizerAnswerData } from '../../logic/SanitizerMessage';
import { SanitizerReturnCode } from '../../logic/SanitizerReturnCode';
import { SettingStore } from '../../settings/SettingStore';
import { isOpenNetwork } from './network';

const { DI_ZUO, R_M3_Ultra } = ble.DEVICE_ACCESSORY_TYPE;
const WIFI_TIMEOUT_MS = 15_000;
const scanOptions = { hasOwnIndicator: true, timeoutMs: WIFI_TIMEOUT_MS };
/** The `dataType` of the answer with the result. Other answers only confirm the command. */
const JOIN_RESULT = 1;

type JoinAnswer = SanitizerAnswerData<typeof ble.CMD_SEND_WIFI_INFO_ACK>;

export class SanitizerSelectWifiListPageStore extends SettingStore {
  readonly name = 'SanitizerSelectWifiListPageStore';
  /** Joining requires Bluetooth, because the accessory loses the cloud when it changes its network. */
  protected override readonly worksOverCloud = false;
  /** The network that the accessory uses or has last tried to join. */
  @observableRef accessor current: NetworkCredentials | undefined;
  @observable accessor isConnected = false;
  @observableRef accessor networks: readonly AvailableNetwork[] | undefined;
  @observable accessor hasFailed = false;
  private lastAttempt: NetworkCredentials | undefined;
  /** Set while `join` waits for the result. `join` then shows the result, not `onJoinAnswer`. */
  private pendingNetwork: NetworkCredentials | undefined;
  /**
   * Passwords that were typed on this screen, by network name. The password that the accessory has saved is
   * never shown, because another user may have entered it.
   */
  private readonly typedPasswords = new Map<string, string>();

  protected override readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {
    [ble.CMD_GET_SYSTEM_INFO_ACK]: ({ retCode, systemInfo: { accessory } }) => {
      // Only these two table bases have Wi-Fi.
      if (retCode === 0 && accessory !== DI_ZUO && accessory !== R_M3_Ultra) {
        this.closeAfterUnplugging();
      }
    },
    // Some accessories join the network after `join` has timed out.
    [ble.CMD_SEND_WIFI_INFO_ACK]: (answer) => this.onJoinAnswer(answer),
  };

  constructor(private readonly params: ParamsOf<'sanitizerSelectWifiListPage'>) {
    super();
  }

  override componentDidMount(): void {
    const { deviceInfo, isBinding } = this.params;
    if (isBinding) {
      // After binding, no other screen uses the connection.
      this.addCleanup(() => sanitizers().disConnected(deviceInfo.macAddr));
    }
    this.refresh();
  }

  @actionBound async refresh(): Promise<void> {
    this.hasFailed = false;
    const code = ble.CMD_GET_DEVICE_WIFI_INFO_ACK;
    const answer = await this.sendCommand(() => sanitizers().getCurrWiFiInfo(), code, scanOptions);
    if (answer?.retCode === 0 && answer.wifiInfo) {
      this.setCurrentNetwork(answer.wifiInfo);
    }
    const networks = answer && (await this.findNetworks());
    runInAction(() => {
      this.networks = networks ?? this.networks;
      this.hasFailed = !networks;
    });
  }

  @action private setCurrentNetwork(network: NetworkCredentials) {
    // `networkState` may still be outdated after the user has joined a network on this screen.
    const isJoinedHere = this.isConnected && network.hotSpotName === this.current?.hotSpotName;
    const { networkState } = this.params.deviceInfo;
    this.isConnected = isJoinedHere || networkState === ble.NET_WORK_STATE.CONNECTED;
    this.current = network;
  }

  /** Collects the list, which arrives in several answers. */
  private async findNetworks(): Promise<readonly AvailableNetwork[] | undefined> {
    const found: AvailableNetwork[] = [];
    const lastPage = await this.sendCommand(
      () => sanitizers().getWiFiList(),
      ble.CMD_GET_WIFI_LIST_ACK,
      {
        isAnswer(page) {
          // Waits for the last page or an error.
          if (page.retCode !== 0 || page.wifiList === undefined) {
            return page.retCode !== 0;
          }
          found.push(...page.wifiList);
          return page.index === page.total - 1;
        },
        ...scanOptions,
      },
    );
    if (lastPage && lastPage.retCode !== 0) {
      this.pageView.showTip(strings('sanitizerWiFiListPage.getWifiListFailedMsg'));
    }
    return lastPage?.retCode === 0 ? found.sort((one, other) => other.rssi - one.rssi) : undefined;
  }

  @actionBound async choose(network: AvailableNetwork): Promise<void> {
    if (isOpenNetwork(network)) {
      await this.join({ ...network, hotSpotPwd: '' });
    } else {
      await this.promptForPassword(network);
    }
  }

  /** If the user enters no password, uses the one that the accessory has saved. */
  @actionBound async rejoin(): Promise<void> {
    if (this.current) {
      await this.promptForPassword(this.current, this.current.hotSpotPwd);
    }
  }

  private async promptForPassword(
    { hotSpotName, authMode }: AvailableNetwork | NetworkCredentials,
    savedPassword = '',
  ) {
    const typed = await promptForWifiPassword(this.pageView, {
      title: hotSpotName,
      placeholder: strings('sanitizerWiFiListPage.passwordInputPlaceholder'),
      value: this.typedPasswords.get(hotSpotName),
      cancelText: strings('sanitizerWiFiListPage.cancelButtonTitle'),
      confirmText: strings('sanitizerWiFiListPage.connectButtonTitle'),
    });
    if (typed !== undefined) {
      this.typedPasswords.set(hotSpotName, typed);
      await this.join({ hotSpotName, hotSpotPwd: typed || savedPassword, authMode });
    }
  }

  /** Remembers the password, so that the user can correct it. */
  @actionBound joinHiddenNetwork(network: NetworkCredentials): Promise<void> {
    this.typedPasswords.set(network.hotSpotName, network.hotSpotPwd);
    return this.join(network);
  }

  @actionBound async join(network: NetworkCredentials): Promise<void> {
    const { hotSpotName, hotSpotPwd, authMode } = network;
    this.pendingNetwork = network;
    const answer = await this.sendCommand(
      () => {
        // Called only now, because `sendCommand` first waits for the answer to the previous attempt.
        this.startJoining(network);
        return sanitizers().sendNetworkInfo(hotSpotName, hotSpotPwd, authMode);
      },
      ble.CMD_SEND_WIFI_INFO_ACK,
      {
        isAnswer: isJoinResult,
        timeoutMs: WIFI_TIMEOUT_MS,
        message: strings('sanitizerWiFiListPage.configWifiLoading'),
        timeoutMessage: strings('sanitizerWiFiListPage.connectFailedMsg'),
        messageIfUserLeft: (lateAnswer) =>
          strings('done.about', { name: hotSpotName, end: resultText(lateAnswer) }),
      },
    );
    if (this.pendingNetwork === network) {
      this.pendingNetwork = undefined;
    }
    if (answer) {
      this.showResult(answer);
    }
  }

  @action private startJoining(network: NetworkCredentials) {
    this.lastAttempt = network;
    this.isConnected = false;
  }

  private onJoinAnswer(answer: JoinAnswer) {
    if (!this.lastAttempt || answer.retCode === SanitizerReturnCode.WIFI_JOIN_PENDING) {
      return;
    }
    this.current = this.lastAttempt;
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

  private closeAfterUnplugging() {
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
