import type { Script } from 'node:vm';
import type { World } from '@simulator/world/World';
import { startApp } from '../bare/startApp';
import type { View } from '../bare/Views';
import {
  findVisibleViews,
  hasText,
  type TextMatcher,
  textOf,
  type VisibleView,
} from './visibleViews';
import { WebPage } from './WebPage';

/** In ms of the phone. While somebody waits, its time goes by faster than ours. */
const STEP_MS = 40;
/** In ms of ours: as long as a busy machine may take. */
const WAIT_TIMEOUT_MS = 20_000;

/** A phone with the app, and a person who uses it by what they read on its screen. */
export class Handset {
  private readonly complaints: string[] = [];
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
      hearCommand: (view, command, args) => this.pages.get(view.tag)?.hearCommand(command, args),
      complain: (...words) => this.complaints.push(words.join(' ')),
    });
  }

  /** Ends the app and starts it again, with what it has stored. */
  restartApp() {
    this.quitApp();
    this.app = this.start();
  }

  quitApp() {
    this.app.end();
  }

  /** Gives what the app has complained about. */
  end(): string[] {
    this.app.end();
    this.world.end();
    const troubles = this.world.events.all('trouble').map(({ title, text }) => `${title}: ${text}`);
    return [...this.complaints, ...troubles];
  }

  /** Of the bundle, since the app was started. */
  get modulesRun(): number {
    return this.app.modulesRun;
  }

  /** Lets time pass for the app and its world. */
  async advanceTime(ms: number) {
    for (let passed = 0; passed < ms; passed += STEP_MS) {
      this.world.clock.advance(STEP_MS);
      await new Promise((go) => setTimeout(go, 1));
    }
  }

  /** Waits until something is there, and gives it. */
  async until<Found>(what: string, look: () => Found | undefined | false): Promise<Found> {
    const end = performance.now() + WAIT_TIMEOUT_MS;
    for (let found = look(); ; found = look()) {
      if (found) {
        return found;
      }
      if (performance.now() > end) {
        const texts = findVisibleViews(this.app.views.drawn).flatMap((view) => textOf(view) ?? []);
        throw new Error(
          `No ${what}. There is: ${texts.join(' | ')}\n${this.complaints.join('\n')}`,
        );
      }
      await this.advanceTime(STEP_MS);
    }
  }

  /** The one that lies in front. */
  private find(what: string, isIt: (view: VisibleView) => boolean): Promise<VisibleView> {
    return this.until(what, () => findVisibleViews(this.app.views.drawn).findLast(isIt));
  }

  async shows(wanted: TextMatcher) {
    await this.find(String(wanted), (view) => hasText(wanted, view));
  }

  async waitUntilGone(wanted: TextMatcher) {
    await this.until(`end of ${wanted}`, () =>
      findVisibleViews(this.app.views.drawn).every((view) => !hasText(wanted, view)),
    );
  }

  async press(wanted: TextMatcher, taps = 1) {
    const what = `${wanted} to press`;
    await this.touch(
      await this.find(what, (view) => view.isTouchable && hasText(wanted, view)),
      taps,
    );
  }

  /** The box in front. */
  async pressCheckbox() {
    await this.touch(await this.find('box to tick', ({ props }) => props.role === 'checkbox'));
  }

  /** A phone aims each tap at once, also while the app is still busy with the last one. */
  private async touch(view: View, taps = 1) {
    // What has only just come takes no touch.
    await this.advanceTime(500);
    const { views } = this.app;
    const at = { identifier: 0, pageX: 1, pageY: 1, target: view.tag };
    for (let tap = 1; tap <= taps; tap += 1) {
      const touch = { ...at, timestamp: this.world.clock.now() };
      views.raise(view, 'topTouchStart', { ...touch, touches: [touch], changedTouches: [touch] });
      views.raise(view, 'topTouchEnd', { ...touch, touches: [], changedTouches: [touch] });
      await this.advanceTime(tap < taps ? 80 : 0);
    }
  }

  /** Into the field that says what belongs there. */
  async typeInto(placeholder: string, text: string) {
    const field = await this.find(placeholder, ({ props }) => props.placeholder === placeholder);
    // A phone takes no more, wherever the text comes from.
    const taken = text.slice(0, Number(field.props.maxLength) || undefined);
    this.app.views.raise(field, 'topChange', { text: taken, eventCount: 1 });
  }

  /** An Android phone has a key for it, an iPhone's app an arrow. */
  async back() {
    if (this.world.phone.facts.os === 'ios') {
      await this.press('Return');
    } else {
      await this.advanceTime(500);
      this.world.phone.emit('BackKey', 'press');
    }
  }

  /** The web page that has opened. */
  async webPage(): Promise<WebPage> {
    const view = await this.find('web page', ({ kind }) => kind === 'RNCWebView');
    const page = new WebPage(this, this.app.views, view);
    this.pages.set(view.tag, page);
    await page.load();
    return page;
  }
}
