type Props = Readonly<Record<string, unknown>>;

/** A view as the phone draws it. React makes a new one for each change; `handle` stays the same. */
export interface View {
  readonly tag: number;
  /** "RCTView", "RCTRawText", … */
  readonly kind: string;
  readonly props: Props;
  readonly handle: unknown;
  readonly children: View[];
}

type Dispatch = (handle: unknown, event: string, payload: object) => void;
type Measured = (...numbers: number[]) => void;

/** Of the screen. */
export const size = { width: 375, height: 812 };
const { width, height } = size;

/** All views have the same place: nothing here works out a layout. */
export const fakeLayout = {
  measure: (_view: View, tell: Measured) => tell(0, 0, width, height, 0, 0),
  measureInWindow: (_view: View, tell: Measured) => tell(0, 0, width, height),
  measureLayout: (_view: View, _other: View, _fail: () => void, tell: Measured) =>
    tell(0, 0, width, height),
  getBoundingClientRect: () => [0, 0, width, height],
};

interface Phone {
  guarded(dispatch: Dispatch): Dispatch;
  /** A view is there, or has changed. */
  show(view: View): void;
  /** A view is told to do something. */
  hearCommand(view: View, command: string, args: unknown[]): void;
}

/**
 * What React hands its drawings to (react-native's FabricUIManager.js names the operations). Views are
 * never changed, only copied with something new.
 */
export class Views {
  /** The latest complete drawing. */
  drawn: readonly View[] = [];
  private dispatch: Dispatch = () => undefined;
  private changed: View[] = [];
  private readonly placed = new Set<number>();

  constructor(private readonly phone: Phone) {}

  /** Raises an event of a view, as a touch or the view itself does. */
  raise(view: View, event: string, payload: object = {}) {
    this.dispatch(view.handle, event, { target: view.tag, ...payload });
  }

  readonly manager = {
    registerEventHandler: (dispatch: Dispatch) => {
      this.dispatch = this.phone.guarded(dispatch);
    },
    createNode: (tag: number, kind: string, _root: number, props: Props | null, handle: unknown) =>
      this.note({ tag, kind, props: props ?? {}, handle, children: [] }),
    cloneNode: (view: View) => ({ ...view, children: [...view.children] }),
    cloneNodeWithNewChildren: (view: View) => ({ ...view, children: [] }),
    cloneNodeWithNewProps: (view: View, props: Props) =>
      this.note({ ...view, children: [...view.children], props: { ...view.props, ...props } }),
    cloneNodeWithNewChildrenAndProps: (view: View, props: Props) =>
      this.note({ ...view, children: [], props: { ...view.props, ...props } }),
    appendChild: (view: View, child: View) => {
      view.children.push(child);
      return view;
    },
    createChildSet: (): View[] => [],
    appendChildToSet: (set: View[], view: View) => {
      set.push(view);
    },
    completeRoot: (_root: number, set: View[]) => {
      this.drawn = set;
      const changed = this.changed.splice(0);
      // React is still at work.
      setImmediate(() => changed.forEach(this.show));
    },
    dispatchCommand: (view: View, command: string, args: unknown[]) =>
      this.phone.hearCommand(view, command, args),
    ...fakeLayout,
    // For a view that has gone: it is told nothing any more.
    findShadowNodeByTag_DEPRECATED: () => null,
    setNativeProps: () => undefined,
    setIsJSResponder: () => undefined,
    sendAccessibilityEvent: () => undefined,
    configureNextLayoutAnimation: () => undefined,
  };

  private note(view: View): View {
    this.changed.push(view);
    return view;
  }

  private readonly show = (view: View) => {
    if (view.props.onLayout && !this.placed.has(view.tag)) {
      this.placed.add(view.tag);
      this.raise(view, 'topLayout', { layout: { x: 0, y: 0, width, height } });
    }
    this.phone.show(view);
  };
}
