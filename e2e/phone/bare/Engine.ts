import { types } from 'node:util';
import vm from 'node:vm';
import type { Clock } from '@simulator/world/Clock';
import { Timers } from './Timers';

/**
 * Makes `Date` follow the phone's clock (`System` is the original `Date`). Also lets `instanceof Error`
 * recognize errors from Node, which come from another JavaScript context.
 */
const patchGlobals = `(now, isError) => {
  const System = Date;
  globalThis.Date = class Date extends System {
    constructor(...parts) { super(...(parts.length > 0 ? parts : [now()])); }
    static now() { return now(); }
  };
  const isInstance = Function.prototype[Symbol.hasInstance];
  Object.defineProperty(Error, Symbol.hasInstance, {
    value(thrown) { return isInstance.call(this, thrown) || (this === Error && isError(thrown)); },
  });
}`;

/** React Native's log level for warnings. Errors have a higher one. */
const WARNING = 2;

/**
 * Runs the app's bundle. Like the JavaScript engine of a phone, it only provides the language, timers and a
 * console. Everything else must come from native modules.
 */
export class Engine {
  readonly global: Record<string, unknown>;
  /** Number of bundle modules that have run. */
  loadedModuleCount = 0;
  private readonly context = vm.createContext({});
  private isRunning = true;

  constructor(
    clock: Clock,
    private readonly reportProblem: (...details: unknown[]) => void,
  ) {
    const now = () => clock.now();
    this.global = vm.runInContext('globalThis', this.context);
    Object.assign(this.global, new Timers(clock, this.withCrashHandling).globals, {
      global: this.global,
      nativeLoggingHook: (line: string, level: number) => level >= WARNING && reportProblem(line),
      nativePerformanceNow: now,
      // React Native checks this before it uses the engine's own promises.
      HermesInternal: { hasPromise: () => true },
      setImmediate: (work: () => void) => setImmediate(this.withCrashHandling(work)),
      TextEncoder,
      atob,
      btoa,
    });
    this.countModules();
    vm.runInContext(patchGlobals, this.context)(now, types.isNativeError);
  }

  run(program: vm.Script) {
    program.runInContext(this.context);
  }

  /**
   * Wraps a callback of the app. An error in the callback ends the app. After that, all wrapped callbacks do
   * nothing.
   */
  readonly withCrashHandling =
    <Args extends unknown[]>(work: (...args: Args) => unknown) =>
    (...args: Args) => {
      if (!this.isRunning) {
        return;
      }
      try {
        work(...args);
      } catch (error) {
        this.handleException(error, /* isFatal */ true, /* reportToConsole */ true);
      }
    };

  /** Implements React Native's `RN$handleException`. Returns true: the error has been handled. */
  readonly handleException = (
    error: unknown,
    isFatal: boolean,
    reportToConsole: boolean,
  ): boolean => {
    if (reportToConsole) {
      this.reportProblem(isFatal ? 'The app has crashed:' : '', error);
    }
    if (isFatal) {
      this.end();
    }
    return true;
  };

  end() {
    this.isRunning = false;
  }

  /** The bundle defines each of its modules with the global function `__d`. */
  private countModules() {
    type DefineModule = (run: (...args: unknown[]) => unknown, ...others: unknown[]) => void;
    let define: DefineModule;
    Object.defineProperty(this.global, '__d', {
      get: () => define,
      set: (original: DefineModule) => {
        define = (run, ...others) =>
          original(
            (...args) => {
              this.loadedModuleCount += 1;
              return run(...args);
            },
            ...others,
          );
      },
    });
  }
}
