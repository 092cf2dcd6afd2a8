import vm from 'node:vm';

/** A native module: it has every operation, and those that are not named here do nothing. */
const moduleWith = (operations = {}) =>
  new Proxy(operations, {
    has: () => true,
    get(_, name) {
      // One with a `then` would be taken for a promise.
      if (name in operations || name === 'then') {
        return operations[name];
      }
      return name === 'getConstants' ? () => ({}) : function nothing() {};
    },
  });

/** Every module is there, but for those named as undefined. */
const modulesWith = (modules) =>
  new Proxy(modules, {
    get(_, name) {
      if (!(name in modules)) {
        modules[name] = moduleWith();
      }
      return modules[name];
    },
  });

const size = { width: 375, height: 812, scale: 2, fontScale: 1 };

/** Modules of React Native and its packages whose answers the first screen needs. */
const reactNative = () => {
  const modules = modulesWith({
    DeviceInfo: moduleWith({
      getConstants: () => ({ Dimensions: { window: size, screen: size } }),
    }),
    NativeMicrotasksCxx: moduleWith({ queueMicrotask }),
    PlatformConstants: moduleWith({
      getConstants: () => ({ Version: 33, reactNativeVersion: { major: 0, minor: 85, patch: 3 } }),
    }),
    // Those of Expo's own apps
    EXDevLauncher: undefined,
    NativeUnimoduleProxy: undefined,
  });
  return { nativeModuleProxy: modules, __turboModuleProxy: (name) => modules[name] };
};

class SharedObject {
  addListener() {}
}

const expo = () => ({
  SharedObject,
  EventEmitter: SharedObject,
  NativeModule: SharedObject,
  SharedRef: SharedObject,
  getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
  modules: modulesWith({
    ExpoLocalization: moduleWith({ getLocales: () => [{ languageTag: 'en-US' }] }),
    ExponentConstants: moduleWith({ manifest: '{}' }),
    ExpoUpdates: undefined,
    NativeModulesProxy: undefined,
  }),
});

/** Builds the tree of views that React asks for, and hands it over whenever it is complete. */
function views(onDrawn) {
  const copy = (view, children = view.children, props = {}) => ({
    ...view,
    children: [...children],
    props: { ...view.props, ...props },
  });
  return moduleWith({
    createNode: (_tag, _name, _root, props) => ({ props, children: [] }),
    cloneNode: (view) => copy(view),
    cloneNodeWithNewChildren: (view, children = []) => copy(view, children),
    cloneNodeWithNewProps: (view, props) => copy(view, view.children, props),
    cloneNodeWithNewChildrenAndProps: (view, ...more) =>
      copy(view, Array.isArray(more[0]) ? more.shift() : [], more[0]),
    appendChild: (view, child) => view.children.push(child),
    createChildSet: () => [],
    appendChildToSet: (set, view) => set.push(view),
    completeRoot: (_root, set) => onDrawn(textsOf(set)),
  });
}

const textsOf = (drawn) =>
  drawn.flatMap(({ props, children }) => [
    ...(props?.text ? [props.text] : []),
    ...textsOf(children),
  ]);

/**
 * Runs a bundle for Android in an engine that knows JavaScript and nothing else, beside what a phone
 * gives an app. Tells the texts of every drawing, and what the app complains about.
 */
export function startOnBarePhone(bundle, component, { onDrawn, onComplaint }) {
  const callable = {};
  const complain = (...parts) => onComplaint(parts.join(' '));
  const timer =
    (start) =>
    (...args) =>
      Number(start(...args));
  const phone = vm.createContext({
    ...reactNative(),
    expo: expo(),
    nativeFabricUIManager: views(onDrawn),
    RN$Bridgeless: true,
    RN$registerCallableModule: (name, get) => {
      callable[name] = get;
    },
    nativePerformanceNow: () => performance.now(),
    console: { ...console, log() {}, info() {}, debug() {}, warn: complain, error: complain },
    TextEncoder,
    queueMicrotask,
    setTimeout: timer(setTimeout),
    setInterval: timer(setInterval),
    setImmediate: timer(setImmediate),
    requestAnimationFrame: (draw) => Number(setTimeout(() => draw(performance.now()), 16)),
    clearTimeout,
    clearInterval,
    clearImmediate,
    cancelAnimationFrame: clearTimeout,
  });
  phone.global = phone;
  vm.runInContext(bundle, phone);
  callable.AppRegistry().runApplication(component, { rootTag: 1, initialProps: {}, fabric: true });
}
