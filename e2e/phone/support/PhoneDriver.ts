import type { Script } from 'node:vm';
import type { World } from '@simulator/world/World';
import { startApp } from '../bare/startApp';
import type { View } from '../bare/Views';
import {
  findVisibleViews,
  getText,
  hasText,
  type TextMatcher,
  type VisibleView,
} from './visibleViews';
import { WebPage } from './WebPage';

/** How far each step advances the phone's clock. A step takes about a millisecond of real time. */
const STEP_MS = 40;
/** Timeout in real time, long enough for a busy machine. */
const WAIT_TIMEOUT_MS = 20_000;

/** A phone with the app. Tests find and press views by their text, as a user does. */
export class PhoneDriver {
  private readonly problems: string[] = [];
  private readonly pages = new Map<number, WebPage>();
  private app: ReturnType<typeof startApp>;

  constructor(
    readonly world: World,
    private readonly simulator: string,
    private readonly bundle: Script,
  ) {
    this.app = this.start();
  }

  private start() {
    return startApp({
      bundle: this.bundle,
      world: this.world,
      simulator: this.simulator,
      onViewCommand: (view, command, args) =>
        this.pages.get(view.tag)?.handleCommand(command, args),
      onProblem: (...details) => this.problems.push(details.join(' ')),
    });
  }

  restartApp() {
    this.quitApp();
    this.app = this.start();
  }

  quitApp() {
    this.app.end();
  }

  /** Ends the app and its world. Returns all warnings and errors. */
  end(): string[] {
    this.app.end();
    this.world.end();
    const simulatorErrors = this.world.events
      .all('trouble')
      .map(({ title, text }) => `${title}: ${text}`);
    return [...this.problems, ...simulatorErrors];
  }

  async advanceTime(ms: number) {
    for (let passed = 0; passed < ms; passed += STEP_MS) {
      this.world.clock.advance(STEP_MS);
      await new Promise((resolve) => setTimeout(resolve, 1));
    }
  }

  /** Waits until `getValue` returns a truthy value, and returns that value. */
  async waitFor<Found>(what: string, getValue: () => Found | undefined | false): Promise<Found> {
    const deadline = performance.now() + WAIT_TIMEOUT_MS;
    for (let found = getValue(); ; found = getValue()) {
      if (found) {
        return found;
      }
      if (performance.now() > deadline) {
        const texts = findVisibleViews(this.app.views.rootViews).flatMap(
          (view) => getText(view) ?? [],
        );
        throw new Error(`No ${what}. There is: ${texts.join(' | ')}\n${this.problems.join('\n')}`);
      }
      await this.advanceTime(STEP_MS);
    }
  }

  /** Waits for a matching view and returns the topmost. */
  private find(what: string, matches: (view: VisibleView) => boolean): Promise<VisibleView> {
    return this.waitFor(what, () => findVisibleViews(this.app.views.rootViews).findLast(matches));
  }

  async waitForText(text: TextMatcher) {
    await this.find(String(text), (view) => hasText(text, view));
  }

  async waitUntilGone(text: TextMatcher) {
    await this.waitFor(`end of ${text}`, () =>
      findVisibleViews(this.app.views.rootViews).every((view) => !hasText(text, view)),
    );
  }

  async press(text: TextMatcher, taps = 1) {
    const what = `${text} to press`;
    await this.touch(
      await this.find(what, (view) => view.isTouchable && hasText(text, view)),
      taps,
    );
  }

  /** Presses the topmost checkbox. */
  async pressCheckbox() {
    await this.touch(await this.find('box to tick', ({ props }) => props.role === 'checkbox'));
  }

  /**
   * All taps hit the same view, even if the first one opens another screen, as with a quick double tap on a
   * real phone.
   */
  private async touch(view: View, taps = 1) {
    // The app ignores touches on buttons that have just appeared.
    await this.advanceTime(500);
    const { views } = this.app;
    const touchBase = { identifier: 0, pageX: 1, pageY: 1, target: view.tag };
    for (let tap = 1; tap <= taps; tap += 1) {
      const touch = { ...touchBase, timestamp: this.world.clock.now() };
      views.raise(view, 'topTouchStart', { ...touch, touches: [touch], changedTouches: [touch] });
      views.raise(view, 'topTouchEnd', { ...touch, touches: [], changedTouches: [touch] });
      await this.advanceTime(tap < taps ? 80 : 0);
    }
  }

  async typeInto(placeholder: string, text: string) {
    const field = await this.find(placeholder, ({ props }) => props.placeholder === placeholder);
    // The native field cuts off longer text.
    const acceptedText = text.slice(0, Number(field.props.maxLength) || undefined);
    this.app.views.raise(field, 'topChange', { text: acceptedText, eventCount: 1 });
  }

  /** Presses the back key on Android, and the back arrow on iOS. */
  async goBack() {
    if (this.world.phone.properties.os === 'ios') {
      await this.press('Return');
    } else {
      // Lets the opening animation of the screen end.
      await this.advanceTime(500);
      this.world.phone.emit('BackKey', 'press');
    }
  }

  /** Waits for a web page to open, and loads it. */
  async waitForWebPage(): Promise<WebPage> {
    const view = await this.find('web page', ({ kind }) => kind === 'RNCWebView');
    const page = new WebPage(this, this.app.views, view);
    this.pages.set(view.tag, page);
    await page.load();
    return page;
  }
}
