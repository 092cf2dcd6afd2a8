import { types } from 'node:util';
import vm from 'node:vm';
import type { Clock } from '@simulator/world/Clock';
import { Timers } from './Timers';

/** The program's dates go by the clock of its phone, and what the phone throws is an error to it too. */
const ownClasses = `(now, isError) => {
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

/** From here on React Native warns of what it logs. */
const WARNING = 2;

/**
 * An engine that knows the language, timers and a console: as much as a phone's engine does. All else a
 * program on a phone gets from its phone.
 */
export class Engine {
  readonly global: Record<string, unknown>;
  /** Of a program that the bundler has made. */
  modulesRun = 0;
  private readonly context = vm.createContext({});
  private isRunning = true;

  constructor(
    clock: Clock,
    private readonly reportProblem: (...words: unknown[]) => void,
  ) {
    const now = () => clock.now();
    this.global = vm.runInContext('globalThis', this.context);
    Object.assign(this.global, new Timers(clock, this.guarded).globals, {
      global: this.global,
      nativeLoggingHook: (line: string, level: number) => level >= WARNING && reportProblem(line),
      nativePerformanceNow: now,
      // By it React Native finds the engine's promises good enough.
      HermesInternal: { hasPromise: () => true },
      setImmediate: (work: () => void) => setImmediate(this.guarded(work)),
      TextEncoder,
      atob,
      btoa,
    });
    this.countModules();
    vm.runInContext(ownClasses, this.context)(now, types.isNativeError);
  }

  run(program: vm.Script) {
    program.runInContext(this.context);
  }

  /** For what the phone calls: once the program has ended it does nothing, and a fault ends the program. */
  readonly guarded =
    <Args extends unknown[]>(work: (...args: Args) => unknown) =>
    (...args: Args) => {
      if (!this.isRunning) {
        return;
      }
      try {
        work(...args);
      } catch (error) {
        this.handle(error, true, true);
      }
    };

  /** As React Native's "RN$handleException": true means that nobody else has to. */
  readonly handle = (fault: unknown, isFatal: boolean, isNew: boolean): boolean => {
    if (isNew) {
      this.reportProblem(isFatal ? 'The app has crashed:' : '', fault);
    }
    if (isFatal) {
      this.end();
    }
    return true;
  };

  end() {
    this.isRunning = false;
  }

  /** The bundler defines each module by a function of this name. */
  private countModules() {
    type Define = (run: (...given: unknown[]) => unknown, ...others: unknown[]) => void;
    let define: Define;
    Object.defineProperty(this.global, '__d', {
      get: () => define,
      set: (original: Define) => {
        define = (run, ...others) =>
          original(
            (...given) => {
              this.modulesRun += 1;
              return run(...given);
            },
            ...others,
          );
      },
    });
  }
}
