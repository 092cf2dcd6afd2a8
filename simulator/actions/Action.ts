import type { World } from '../world/World';
import type { Group } from './groups';

type Choices = Readonly<Record<string, string>>;

interface ActionField<Subject> {
  readonly label?: string;
  /** The default, or a function that returns the current value. */
  readonly value: string | ((subject: Subject) => string);
  /** The allowed values and their labels. */
  readonly choices?: Choices | ((subject: Subject) => Choices);
}

interface Definition<Names extends string, Subject> {
  /** Part of the URL: POST /worlds/ID/actions/NAME. */
  readonly name: string;
  readonly title: string;
  /**
   * Section of the panel on the simulator's page. Actions without a group aren't listed there, but can be
   * called by name.
   */
  readonly group?: Group;
  readonly fields?: Readonly<Record<Names, ActionField<Subject>>>;
  /** Text below the action in the panel. */
  note?(subject: Subject): string;
  /** The result is sent back in the HTTP response. */
  run(subject: Subject, values: Readonly<Record<Names, string>>): unknown;
}

interface ResolvedField {
  readonly key: string;
  readonly label?: string;
  readonly value: string;
  readonly choices?: Choices;
  /**
   * True if `value` is the current state and not only a default. The panel then runs the action as soon as
   * the user selects another value.
   */
  readonly isSetting: boolean;
}

interface AvailableAction {
  readonly fields: readonly ResolvedField[];
  readonly note?: string;
  run(values: Readonly<Record<string, string>>): unknown;
}

/** An action that the panel and the tests can run in a world, such as ringing a doorbell. */
export class Action {
  constructor(
    readonly info: Pick<Definition<string, never>, 'name' | 'title' | 'group'>,
    readonly resolve: (world: World) => AvailableAction | undefined,
  ) {}
}

const resolveValue = <Value, Subject>(
  value: Value | ((subject: Subject) => Value),
  subject: Subject,
): Value => (value instanceof Function ? value(subject) : value);

/**
 * Defines an action on one object of the world, such as the current lock. The action is available while
 * `find` returns this object.
 */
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
