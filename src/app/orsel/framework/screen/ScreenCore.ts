import { addBackKeyListener } from '@platform/backKey';
import { SystemModule } from '@platform/native/SystemModule';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { autorun, runInAction } from 'mobx';
import { Component } from 'react';
import { overlayStack } from '../overlay/overlayStack';
import { type ScreenOverlays, screenOverlays } from '../overlay/ScreenOverlays';
import type { Destination, ScreenProps, StackRoute, ViewerRecord } from '../routes';
import type { PageStore } from './PageStore';

/** Partial, because the gallery renders a screen without navigation. */
export type ScreenCoreProps = Partial<ScreenProps>;

/** A screen with its store, its navigation and the back key. */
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

  /** Runs before the first render, so that the store is initialized by then. */
  override UNSAFE_componentWillMount(): void {
    const { navigation } = this.props;
    const { basePageStore: store } = this;
    store.addCleanup(addBackKeyListener(this.onSuperBackClicked));
    if (navigation) {
      this.setFocused(navigation.isFocused());
      store.addCleanup(navigation.addListener('didBlur', () => this.setFocused(false)));
      store.addCleanup(navigation.addListener('didFocus', this.onFocus));
    }
    store.componentWillMount();
  }

  /**
   * True if another screen covers this one. Asks the navigator, because `store.isFocused` changes only after
   * the covering screen has rendered.
   */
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
      this.basePageStore.addCleanup(autorun(() => navigation.setOptions(this.header?.() ?? {})));
    }
    this.basePageStore.componentDidMount();
  }

  /** Header options in addition to those of the route. Updated whenever observables used here change. */
  protected header?(): StackNavigationOptions;

  override componentWillUnmount(): void {
    this.basePageStore.componentWillUnmount();
  }

  /** Passes the back key to the topmost popup. Returns true if there is one. */
  onSuperBackClicked = (): boolean => overlayStack.handleBackKey();

  /** Calls `handler` for the back key instead of closing the screen, unless a popup handles the key. */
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

  /** Closes all screens and opens the home screen. */
  resetMainPage(): void {
    this.props.navigation?.reset(['mainPage']);
  }

  toLostKeyAlertPage(): void {
    this.navigate('lostKeyAlert');
  }

  /** `configInfo`: the lock's configuration from the cloud, which contains the rotation of its camera. */
  toImageViewer(imageDatas: ViewerRecord[], currentIndex: number, configInfo?: unknown): void {
    this.navigate('imageViewer', { imageDatas, currentIndex, configInfo });
  }

  pushImageViewer(imageDatas: ViewerRecord[], currentIndex: number, configInfo?: unknown): void {
    this.push('imageViewer', { imageDatas, currentIndex, configInfo });
  }

  toVideoViewer(videoDatas: ViewerRecord[], currentIndex: number, configInfo?: unknown): void {
    this.navigate('videoViewer', { videoDatas, currentIndex, configInfo });
  }

  /** Unused. The viewer ignores `data`. */
  showVideoPlayView(data: unknown): void {
    this.navigate('videoViewer', { data });
  }

  exitApp(): void {
    SystemModule.exitApp();
  }

  /** Shows the phone's home screen. The app keeps running. */
  goDesktop(): void {
    SystemModule.startDesktopActivity();
  }
}
