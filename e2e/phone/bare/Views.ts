type Props = Readonly<Record<string, unknown>>;

/**
 * A native view. React creates a new object for each change. `handle`, React's reference to the view, stays
 * the same.
 */
export interface View {
  readonly tag: number;
  /** Such as "RCTView" or "RCTRawText". */
  readonly kind: string;
  readonly props: Props;
  readonly handle: unknown;
  readonly children: View[];
}

type Dispatch = (handle: unknown, event: string, payload: object) => void;
type OnMeasured = (...numbers: number[]) => void;

export const screenSize = { width: 375, height: 812 };
const { width, height } = screenSize;

/** No layout is calculated: every view fills the screen. */
export const fakeLayout = {
  measure: (_view: View, callback: OnMeasured) => callback(0, 0, width, height, 0, 0),
  measureInWindow: (_view: View, callback: OnMeasured) => callback(0, 0, width, height),
  measureLayout: (_view: View, _other: View, _fail: () => void, callback: OnMeasured) =>
    callback(0, 0, width, height),
  getBoundingClientRect: () => [0, 0, width, height],
};

interface Phone {
  withCrashHandling(dispatch: Dispatch): Dispatch;
  onViewChange(view: View): void;
  onViewCommand(view: View, command: string, args: unknown[]): void;
}

/** Mocks Fabric, React Native's renderer (react-native's FabricUIManager.js lists the functions). */
export class Views {
  /** The view tree that React committed last. */
  rootViews: readonly View[] = [];
  private dispatch: Dispatch = () => undefined;
  private changed: View[] = [];
  private readonly laidOutTags = new Set<number>();

  constructor(private readonly phone: Phone) {}

  /** Sends an event of a view to React, such as a touch. */
  raise(view: View, event: string, payload: object = {}) {
    this.dispatch(view.handle, event, { target: view.tag, ...payload });
  }

  readonly manager = {
    registerEventHandler: (dispatch: Dispatch) => {
      this.dispatch = this.phone.withCrashHandling(dispatch);
    },
    createNode: (tag: number, kind: string, _root: number, props: Props | null, handle: unknown) =>
      this.markChanged({ tag, kind, props: props ?? {}, handle, children: [] }),
    cloneNode: (view: View) => ({ ...view, children: [...view.children] }),
    cloneNodeWithNewChildren: (view: View) => ({ ...view, children: [] }),
    cloneNodeWithNewProps: (view: View, props: Props) =>
      this.markChanged({
        ...view,
        children: [...view.children],
        props: { ...view.props, ...props },
      }),
    cloneNodeWithNewChildrenAndProps: (view: View, props: Props) =>
      this.markChanged({ ...view, children: [], props: { ...view.props, ...props } }),
    appendChild: (view: View, child: View) => {
      view.children.push(child);
      return view;
    },
    createChildSet: (): View[] => [],
    appendChildToSet: (set: View[], view: View) => {
      set.push(view);
    },
    completeRoot: (_root: number, set: View[]) => {
      this.rootViews = set;
      const changed = this.changed.splice(0);
      // Waits until React has finished committing.
      setImmediate(() => changed.forEach(this.handleChange));
    },
    dispatchCommand: (view: View, command: string, args: unknown[]) =>
      this.phone.onViewCommand(view, command, args),
    ...fakeLayout,
    // React Native calls this function only for views that have been unmounted.
    findShadowNodeByTag_DEPRECATED: () => null,
    setNativeProps: () => undefined,
    setIsJSResponder: () => undefined,
    sendAccessibilityEvent: () => undefined,
    configureNextLayoutAnimation: () => undefined,
  };

  private markChanged(view: View): View {
    this.changed.push(view);
    return view;
  }

  private readonly handleChange = (view: View) => {
    if (view.props.onLayout && !this.laidOutTags.has(view.tag)) {
      this.laidOutTags.add(view.tag);
      this.raise(view, 'topLayout', { layout: { x: 0, y: 0, width, height } });
    }
    this.phone.onViewChange(view);
  };
}
