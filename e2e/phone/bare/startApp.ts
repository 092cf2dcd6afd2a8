import { join } from 'node:path';
import type { Script } from 'node:vm';
import { loadParts } from '@simulator/loadParts';
import type { World } from '@simulator/world/World';
import { Engine } from './Engine';
import { Emitter, NativeModuleMock, type PhoneContext } from './NativeModuleMock';
import { simulatedModules } from './simulatedModules';
import { type View, Views } from './Views';

interface Options {
  readonly bundle: Script;
  /** The name under which the bundle registers its root component. */
  readonly component?: string;
  readonly world: World;
  /** Origin of the simulator's server. */
  readonly simulator: string;
  /** Called with warnings and crashes of the app. */
  onProblem(...details: unknown[]): void;
  onViewCommand?(view: View, command: string, args: unknown[]): void;
}

export interface RunningApp {
  readonly views: Views;
  readonly loadedModuleCount: number;
  end(): void;
}

/** Functions of the app that the phone can call, by name (see react-native's registerCallableModule.js). */
type CallableModule = Record<string, (...args: unknown[]) => void>;

const mocks = new Map(
  loadParts(join(__dirname, 'parts'), NativeModuleMock).map((mock) => [mock.name, mock]),
);

/**
 * Starts the app on the phone of a world. Each native module of React Native and its packages needs a mock in
 * parts/. If a mock is missing, the package fails with its own error message.
 */
export function startApp({
  bundle,
  component = 'CaldenIotClient',
  world,
  simulator,
  onProblem,
  onViewCommand = () => undefined,
}: Options): RunningApp {
  const { launchProperties, os } = world.phone.handleAppStart();
  const engine = new Engine(world.clock, onProblem);
  const callableModules = new Map<string, () => CallableModule>();
  const callApp = engine.withCrashHandling(
    (module: string, operation: string, ...args: unknown[]) =>
      callableModules
        .get(module)?.()
        [operation]?.(...args),
  );
  const phone: PhoneContext = {
    world,
    os,
    simulatorOrigin: simulator,
    global: engine.global,
    module: simulatedModules(world, engine.withCrashHandling),
    emit: (event, payload) => callApp('RCTDeviceEventEmitter', 'emit', event, payload),
    withCrashHandling: engine.withCrashHandling,
  };
  const views: Views = new Views({
    withCrashHandling: engine.withCrashHandling,
    onViewCommand,
    onViewChange(view) {
      // Expo adds this prefix to the names of its views.
      const nativeView = mocks.get(view.kind.replace('ViewManagerAdapter_', ''))?.view;
      nativeView?.show(phone, view.props, (event, payload) => views.raise(view, event, payload));
    },
  });
  const modules = createNativeModules(phone);
  Object.assign(engine.global, {
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, get: () => CallableModule) =>
      callableModules.set(name, get),
    RN$handleException: engine.handleException,
    nativeFabricUIManager: views.manager,
    __turboModuleProxy: (name: string) => modules[name],
    nativeModuleProxy: modules,
    expo: { ...expoClasses, modules, getViewConfig },
    // React Native requests more details about its views, but works without them.
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({}),
    __nativeComponentRegistry__hasComponent: () => true,
  });
  // Creates this module now, because it emits the back key events even if the app doesn't look it up.
  Reflect.get(modules, 'DeviceEventManager');
  engine.run(bundle);
  const launchParams = { rootTag: 1, initialProps: launchProperties, fabric: true };
  callApp('AppRegistry', 'runApplication', component, launchParams);
  return {
    views,
    get loadedModuleCount() {
      return engine.loadedModuleCount;
    },
    end: () => engine.end(),
  };
}

/** Creates each module when the app looks it up. */
function createNativeModules(phone: PhoneContext): Record<string, object | undefined> {
  const created = new Map<unknown, object | undefined>();
  return new Proxy(
    {},
    {
      get(_, name) {
        if (!created.has(name)) {
          created.set(name, mocks.get(String(name))?.createModule(phone));
        }
        return created.get(name);
      },
    },
  );
}

const expoClasses = {
  EventEmitter: Emitter,
  NativeModule: Emitter,
  SharedObject: Emitter,
  SharedRef: Emitter,
};

/** Lists the props and events of an Expo view for React. */
function getViewConfig(module: string) {
  const { attributes = [], events = [] } = mocks.get(module)?.view ?? {};
  return {
    validAttributes: Object.fromEntries(attributes.map((name) => [name, true])),
    directEventTypes: Object.fromEntries(
      events.map((name) => [`top${name}`, { registrationName: `on${name}` }]),
    ),
  };
}
