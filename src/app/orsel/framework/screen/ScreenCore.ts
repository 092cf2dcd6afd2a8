import { addBackKeyListener } from '@platform/backKey';
import { SystemModule } from '@platform/native/SystemModule';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { autorun, runInAction } from 'mobx';
import { Component } from 'react';
import { overlayStack } from '../overlay/overlayStack';
import { type ScreenOverlays, screenOverlays } from '../overlay/ScreenOverlays';
import type { Destination, ScreenProps, StackRoute, ViewerRecord } from '../routes';
import type { PageStore } from './PageStore';

/** The gallery shows pop-ups over a screen without any navigation. */
export type ScreenCoreProps = Partial<ScreenProps>;

/** A screen with its store: how both live, where one can go from here, and the back key. */
export abstract class ScreenCore<Props extends ScreenCoreProps> extends Component<Props> {
  readonly overlays: ScreenOverlays;

  constructor(
    props: Props,
    protected readonly basePageStore: PageStore,
  ) {
    super(props);
    this.overlays = screenOverlays(basePageStore);
    basePageStore.setPageView(this);
  }

  /** The one hook before the first render, which already shows what the store begins with. */
  override UNSAFE_componentWillMount(): void {
    const { navigation } = this.props;
    const { basePageStore: store } = this;
    store.untilUnmount(addBackKeyListener(this.onSuperBackClicked));
    if (navigation) {
      this.setFocused(navigation.isFocused());
      store.untilUnmount(navigation.addListener('didBlur', () => this.setFocused(false)));
      store.untilUnmount(navigation.addListener('didFocus', this.onFocus));
    }
    store.componentWillMount();
  }

  /** As the navigation has it this very moment. The store hears of it once the other screen is drawn. */
  get hasScreenAbove(): boolean {
    return this.props.navigation?.isFocused() === false;
  }

  private readonly onFocus = () => {
    const { basePageStore: store } = this;
    if (!store.isFocused) {
      this.setFocused(true);
      runInAction(() => store.onReturn());
    }
  };

  private setFocused(isFocused: boolean) {
    runInAction(() => {
      this.basePageStore.isFocused = isFocused;
    });
  }

  override componentDidMount(): void {
    const { navigation } = this.props;
    if (this.header && navigation) {
      this.basePageStore.untilUnmount(autorun(() => navigation.setOptions(this.header?.() ?? {})));
    }
    this.basePageStore.componentDidMount();
  }

  /** What its header holds beside what the route says; set anew whenever the store changes it. */
  protected header?(): StackNavigationOptions;

  override componentWillUnmount(): void {
    this.basePageStore.componentWillUnmount();
  }

  /**
   * Whether a pop-up took the back key: the topmost, whichever screen it is of. A screen with a back
   * key listener of its own asks this first and acts only on false.
   */
  onSuperBackClicked = (): boolean => overlayStack.handleBackKey();

  /** Has the back key do this in place of closing the screen, once no pop-up takes it. */
  protected overrideBackKey(handler: () => unknown): void {
    this.basePageStore.addBackKeyListener(() => {
      handler();
      return true;
    });
  }

  navigate<Name extends StackRoute>(...to: Destination<Name>): void {
    this.props.navigation?.navigate<Name>(...to);
  }

  push<Name extends StackRoute>(...to: Destination<Name>): void {
    this.props.navigation?.push<Name>(...to);
  }

  replace<Name extends StackRoute>(...to: Destination<Name>): void {
    this.props.navigation?.replace<Name>(...to);
  }

  goBack(): void {
    this.props.navigation?.goBack();
  }

  resetMainPage(): void {
    this.props.navigation?.reset(['mainPage']);
  }

  toLostKeyAlertPage(): void {
    this.navigate('lostKeyAlert');
  }

  toImageViewer(imageDatas: ViewerRecord[], currentIndex: number, configInfo?: unknown): void {
    this.navigate('imageViewer', { imageDatas, currentIndex, configInfo });
  }

  /** Opens a further viewer when one is open. */
  pushImageViewer(imageDatas: ViewerRecord[], currentIndex: number, configInfo?: unknown): void {
    this.push('imageViewer', { imageDatas, currentIndex, configInfo });
  }

  toVideoViewer(videoDatas: ViewerRecord[], currentIndex: number, configInfo?: unknown): void {
    this.navigate('videoViewer', { videoDatas, currentIndex, configInfo });
  }

  showVideoPlayView(data: unknown): void {
    this.navigate('videoViewer', { data });
  }

  exitApp(): void {
    SystemModule.exitApp();
  }

  goDesktop(): void {
    SystemModule.startDesktopActivity();
  }
}
