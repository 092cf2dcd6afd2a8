import type { World } from '../world/World';

export interface ActionField {
  readonly label: string;
  /** What holds when nothing is given; the page shows it. */
  readonly value: string | ((world: World) => string);
  /** The values that may be chosen, with the texts that stand for them. */
  readonly choices?: Readonly<Record<string, string>>;
}

interface Definition<Names extends string> {
  /** Names the HTTP call: POST /worlds/ID/actions/NAME. */
  readonly name: string;
  /** What the person reads. */
  readonly title: string;
  /** The heading under which it stands on the page; an action without one is for tests. */
  readonly group?: string;
  readonly fields?: Readonly<Record<Names, ActionField>>;
  /** What it gives goes back to the test that called it. */
  run(world: World, values: Readonly<Record<Names, string>>): unknown;
}

/** Something that a person can do in the world around the app. */
export class Action {
  constructor(readonly definition: Definition<string>) {}
}

export const action = <Names extends string = never>(definition: Definition<Names>) =>
  new Action(definition);
