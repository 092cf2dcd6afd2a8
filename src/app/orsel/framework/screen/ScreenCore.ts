import { addBackKeyListener } from '@platform/backKey';
import { SystemModule } from '@platform/native/SystemModule';
import { runInAction } from 'mobx';
import { Component } from 'react';
import { overlayStack } from '../overlay/overlayStack';
import { ScreenOverlays } from '../overlay/ScreenOverlays';
import type { Destination, ScreenProps, StackRoute, ViewerRecord } from '../routes';
import type { PageStore } from './PageStore';

/** Parts of a screen that have a store of their own get no navigation. */
export type ScreenCoreProps = Partial<ScreenProps>;

/** A screen with its store: how both live, where one can go from here, and the back key. */
export abstract class ScreenCore<Props extends ScreenCoreProps> extends Component<Props> {
  readonly overlays = new ScreenOverlays();
  private stopBackKey: (() => void) | undefined;
  private lastAct: (() => void) | undefined;

  constructor(
    props: Props,
    protected readonly basePageStore: PageStore,
  ) {
    super(props);
    basePageStore.setPageView(this);
  }

  /** The one hook before the first render, which already shows what the store begins with. */
  override UNSAFE_componentWillMount(): void {
    this.stopBackKey = addBackKeyListener(this.onSuperBackClicked);
    this.basePageStore.componentWillMount();
    for (const [event, isInFront] of [
      ['didFocus', true],
      ['didBlur', false],
    ] as const) {
      this.props.navigation?.addListener(event, () =>
        runInAction(() => {
          this.basePageStore.isInFront = isInFront;
        }),
      );
    }
  }

  override componentDidMount(): void {
    this.basePageStore.componentDidMount();
  }

  override componentWillUnmount(): void {
    this.basePageStore.componentWillUnmount();
    this.stopBackKey?.();
    this.overlays.endWithScreen();
    this.lastAct?.();
  }

  /** For what a screen does last, such as to reload the one below by the `reloadData` that it got. */
  protected whenClosed(act: (() => void) | undefined): void {
    this.lastAct = act;
  }

  /**
   * Whether a pop-up took the back key: the topmost, whichever screen it is of. A screen with a back
   * key listener of its own asks this first and acts only on false.
   */
  onSuperBackClicked = (): boolean => overlayStack.takeBackKey();

  /** Has the back key do this in place of closing the screen, once no pop-up takes it. */
  protected takeBackKey(act: () => unknown): void {
    const { basePageStore: store } = this;
    store.untilUnmount(
      addBackKeyListener(() => {
        if (store.isInFront && !this.onSuperBackClicked()) {
          act();
        }
        return store.isInFront;
      }),
    );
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

  /** Screens hand it to those they open, as `reloadData`. */
  reLoad = (): void => this.basePageStore.reLoad();

  exitApp(): void {
    SystemModule.exitApp();
  }

  goDesktop(): void {
    SystemModule.startDesktopActivity();
  }
}
