import type { World } from '../world/World';
import type { Group } from './groups';

type Choices = Readonly<Record<string, string>>;

interface ActionField<Subject> {
  /** What the person reads beside it, if the title of the action doesn't say it. */
  readonly label?: string;
  /** What holds when nothing is given: always the same, or as things stand. */
  readonly value: string | ((subject: Subject) => string);
  /** The values that may be chosen, with the texts that stand for them. */
  readonly choices?: Choices | ((subject: Subject) => Choices);
}

interface Definition<Names extends string, Subject> {
  /** Names the HTTP call: POST /worlds/ID/actions/NAME. */
  readonly name: string;
  /** What the person reads. */
  readonly title: string;
  /** The heading under which it stands on the page; an action without one is for tests. */
  readonly group?: Group;
  readonly fields?: Readonly<Record<Names, ActionField<Subject>>>;
  /** What the person should know there. */
  note?(subject: Subject): string;
  /** What it gives goes back to the test that called it. */
  run(subject: Subject, values: Readonly<Record<Names, string>>): unknown;
}

/** A field as things stand. */
interface Field {
  readonly key: string;
  readonly label?: string;
  readonly value: string;
  readonly choices?: Choices;
  /** The value tells what is so at present. Choosing another changes that at once. */
  readonly isSetting: boolean;
}

/** What can be done right now. */
interface AvailableAction {
  readonly fields: readonly Field[];
  readonly note?: string;
  run(values: Readonly<Record<string, string>>): unknown;
}

/** Something that a person can do in the world around the app. */
export class Action {
  constructor(
    readonly about: Pick<Definition<string, never>, 'name' | 'title' | 'group'>,
    /** Nothing while there is nothing to do it to. */
    readonly resolve: (world: World) => AvailableAction | undefined,
  ) {}
}

const resolveValue = <Value, Subject>(
  value: Value | ((subject: Subject) => Value),
  subject: Subject,
): Value => (value instanceof Function ? value(subject) : value);

/** Something that is done to one thing of the world, such as the lock at which the person stands. */
export const actionOn = <Subject, Names extends string = never>(
  find: (world: World) => Subject | undefined,
  { name, title, group, fields, note, run }: Definition<Names, Subject>,
) =>
  new Action({ name, title, group }, (world) => {
    const subject = find(world);
    if (subject === undefined) {
      return undefined;
    }
    const entries = Object.entries<ActionField<Subject>>(fields ?? {});
    return {
      fields: entries.map(([key, { label, value, choices }]) => ({
        key,
        label,
        value: resolveValue(value, subject),
        choices: resolveValue(choices, subject),
        isSetting: choices !== undefined && value instanceof Function,
      })),
      note: note?.(subject),
      run: (values) => run(subject, values),
    };
  });

export const action = <Names extends string = never>(definition: Definition<Names, World>) =>
  actionOn((world) => world, definition);
