import { expoModule, type PhoneContext, reactModule } from '../NativeModuleMock';
import { fakeLayout } from '../Views';

/** Mocks expo-splash-screen. A test fails if the app never hides the launch screen. */
export const launchScreen = expoModule('ExpoSplashScreen', ({ world }) => ({
  preventAutoHideAsync: async () => void world.phone.inUse.add('launch screen'),
  hide: () => void world.phone.inUse.delete('launch screen'),
}));

interface Animation {
  /** One value per frame. Spring animations only have `toValue`. */
  frames?: number[];
  toValue?: number;
  iterations?: number;
}

type OnEnd = (result: { finished: boolean; value?: number }) => void;

const FRAME_MS = 16;
const SPRING_DURATION_MS = 300;

/** Animations don't move anything. They only report that they have finished. */
const createAnimationModule = ({ world, withCrashHandling }: PhoneContext) => {
  const running = new Map<number, { onEnd: OnEnd; cancel: () => void }>();
  const stop = (id: number, finished: boolean, value?: number) => {
    const animation = running.get(id);
    running.delete(id);
    animation?.cancel();
    animation?.onEnd({ finished, value });
  };
  return {
    startAnimatingNode(
      id: number,
      _node: number,
      { frames, toValue, iterations = 1 }: Animation,
      onEnd: OnEnd,
    ) {
      const durationMs = frames ? frames.length * FRAME_MS : SPRING_DURATION_MS;
      const cancel =
        // Negative `iterations` repeat the animation until the app stops it.
        iterations < 0
          ? () => undefined
          : world.clock.schedule(durationMs, () => stop(id, true, toValue));
      running.set(id, { onEnd: withCrashHandling(onEnd), cancel });
    },
    stopAnimation: (id: number) => stop(id, false),
    getValue: (_node: number, callback: (value: number) => void) => callback(0),
  };
};

export const animated = ['NativeAnimatedModule', 'NativeAnimatedTurboModule'].map((name) =>
  reactModule(name, createAnimationModule),
);

export const domElements = reactModule('NativeDOMCxx', () => ({
  ...fakeLayout,
  linkRootNode: () => ({}),
}));

/** The app needs no results from these modules. */
export const noopModules = [
  'KeyboardObserver',
  'RNGestureHandlerModule',
  'RNSModule',
  'SoundManager',
  'FrameRateLogger',
  'RNCWebViewModule',
  'ImageLoader',
].map((name) => reactModule(name));
