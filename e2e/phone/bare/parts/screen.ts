import { expoModule, type PhoneContext, reactModule } from '../NativeModuleMock';
import { fakeLayout } from '../Views';

/** The picture that covers the app until it has drawn something. */
export const launchScreen = expoModule('ExpoSplashScreen', ({ world }) => ({
  preventAutoHideAsync: async () => void world.phone.inUse.add('launch screen'),
  hide: () => void world.phone.inUse.delete('launch screen'),
}));

interface Animation {
  /** One value for each frame of a timed one; others tell where they end. */
  frames?: number[];
  toValue?: number;
  iterations?: number;
}

type End = (result: { finished: boolean; value?: number }) => void;

const FRAME = 16;
const SPRING = 300;

/** Moves nothing, but each animation takes its time and tells of its end. */
const animations = ({ world, guarded }: PhoneContext) => {
  const running = new Map<number, { end: End; callOff: () => void }>();
  const stop = (id: number, finished: boolean, value?: number) => {
    const animation = running.get(id);
    running.delete(id);
    animation?.callOff();
    animation?.end({ finished, value });
  };
  return {
    startAnimatingNode(
      id: number,
      _node: number,
      { frames, toValue, iterations = 1 }: Animation,
      end: End,
    ) {
      const time = frames ? frames.length * FRAME : SPRING;
      const callOff =
        iterations < 0
          ? () => undefined
          : world.clock.schedule(time, () => stop(id, true, toValue));
      running.set(id, { end: guarded(end), callOff });
    },
    stopAnimation: (id: number) => stop(id, false),
    getValue: (_node: number, tell: (value: number) => void) => tell(0),
  };
};

export const animated = ['NativeAnimatedModule', 'NativeAnimatedTurboModule'].map((name) =>
  reactModule(name, animations),
);

export const elements = reactModule('NativeDOMCxx', () => ({
  ...fakeLayout,
  linkRootNode: () => ({}),
}));

/** Whoever asks these to do something waits for nothing. */
export const others = [
  'KeyboardObserver',
  'RNGestureHandlerModule',
  'RNSModule',
  'SoundManager',
  'FrameRateLogger',
  'RNCWebViewModule',
  'ImageLoader',
].map((name) => reactModule(name));
