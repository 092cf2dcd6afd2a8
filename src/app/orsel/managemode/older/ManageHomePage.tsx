import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { Observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { CardManageHomePage } from '../home/CardManageHomePage';
import { HomeTile } from '../home/HomeTile';
import { networkLabel } from '../home/NetworkState';
import { StatusCard, UNKNOWN_BATTERY } from '../home/StatusCard';
import { loadCloudUsers } from './loadCloudUsers';
import { ManageTitleBar } from './ManageTitleBar';

const LOW_BATTERY = 20;

/** Old home screen of management mode, with a title bar and tiles. */
export class ManageHomePage extends CardManageHomePage {
  override componentDidMount(): void {
    super.componentDidMount();
    loadCloudUsers(this.store);
  }

  override render() {
    // MobX doesn't allow `@observer` here, because the base class already has it.
    return <Observer>{() => this.renderPage()}</Observer>;
  }

  /** Despite its name, renders the title bar for all locks. */
  private renderF8() {
    return <ManageTitleBar onExit={this.confirmExit} />;
  }

  private readonly confirmExit = async () => {
    const isConfirmed = await confirm(this, {
      content: strings('common.exitLockManageModePopContent'),
      confirmBtnTxt: strings('common.exitManageModeExitButtonTitle'),
    });
    if (isConfirmed) {
      this.store.exitManage();
    }
  };

  private renderPage() {
    const { lock, clock, overview } = this.store;
    const network = networkLabel(overview.network);
    const hasNewFirmware = tolvinLocks().isNewVersionF8Lock();
    return (
      <Page header={this.renderF8()}>
        <StatusCard lock={lock} clock={clock} />
        <BatteryNote battery={lock?.battery} />
        <View style={styles.tiles}>
          <HomeTile title="用户" icon="accountGroupOutline" onPress={this.openUsers} />
          {this.renderLogTile()}
        </View>
        <View style={styles.tiles}>
          <HomeTile
            title="网络"
            detail={network.text}
            icon={network.icon}
            onPress={this.openNetwork}
          />
          <HomeTile
            title="设置"
            detail={hasNewFirmware ? '检测到新版本' : undefined}
            icon="cogOutline"
            onPress={() => this.navigate('lockSetting')}
          />
        </View>
      </Page>
    );
  }

  private renderLogTile() {
    const { hasLog, supportWearKey } = this.store;
    return hasLog ? (
      <HomeTile
        title="开锁记录"
        icon="receiptTextOutline"
        onPress={() => this.navigate('unlockPage', { supportWearKey })}
      />
    ) : (
      <HomeTile title="授权" icon="keyVariant" onPress={() => this.navigate('selectAddKey')} />
    );
  }
}

function BatteryNote({ battery = UNKNOWN_BATTERY }: { battery?: number }) {
  if (battery === UNKNOWN_BATTERY) {
    return null;
  }
  const isLow = battery <= LOW_BATTERY;
  return (
    <Text style={[textStyles.detail, styles.battery, isLow && styles.low]}>
      {isLow ? '请更换电池' : '电量正常'}
    </Text>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', gap: 12 },
  battery: { textAlign: 'center' },
  low: { color: COLOR.COLOR_DA1111 },
});
