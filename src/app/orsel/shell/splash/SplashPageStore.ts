import { accounts } from '@orsel/cloud/account/AccountController';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { BleService } from '@orsel/sanitizer/logic/BleService';
import { hideLaunchScreen } from '@platform/launchScreen';
import { observable, runInAction } from 'mobx';

/** Asks for consent on the first start, then checks whether a user is signed in. */
export class SplashPageStore extends BasePageStore {
  readonly name = 'SplashPageStore';
  /** Not needed on Android at first: the launch screen stays visible until `hideLaunchScreen()`. */
  @observable accessor showSplashBkg = isiOS();

  override componentWillMount() {
    // Before the user gives consent, the app isn't allowed to observe the network.
    super.componentWillMount({ requireNetInfo: false });
    BleService.getInstance().init();
  }

  override componentDidMount() {
    super.componentDidMount();
    this.checkPrivacy();
  }

  async checkPrivacy() {
    if (await globalSettingDao.getPrivacy()) {
      this.autoLogin();
      return;
    }
    hideLaunchScreen();
    this.pageView.showPrivacyPolicyDialog({
      canBtnOnPress: () => {
        this.showSplashBkg = true;
        this.pageView.exitApp();
      },
      confirmBtnOnPress: () => void this.agree(),
    });
  }

  private async agree() {
    runInAction(() => {
      this.showSplashBkg = true;
    });
    await globalSettingDao.setPrivacy(true);
    this.autoLogin();
  }

  /** Opens the home screen or, if nobody is signed in, the login screen. */
  private autoLogin() {
    this.request(accounts().isLogin(), {
      onSuccess: (isLogin) => (isLogin ? this.toMainPage() : this.toLoginPage()),
      onFailure: () => this.toLoginPage(),
      isBackground: true,
    });
  }

  private toMainPage() {
    hideLaunchScreen();
    this.pageView.replace('mainPage', { from: 'splashPage' });
  }

  private toLoginPage() {
    hideLaunchScreen();
    this.pageView.replace('login');
  }
}
