import type { PhoneFacilities } from '@platform/simulated/facilities.types';
import type { World } from '../world/World';

type Operation = (...args: never[]) => unknown;
export type NamedOperations = Readonly<Record<string, Operation | undefined>>;

/** What the app awaits, a module may give at once; the connection makes a later turn of it. */
type Operations<Contract> = {
  [Name in keyof Contract]?: Contract[Name] extends (...args: infer Args) => infer Result
    ? (...args: Args) => Awaited<Result> | Promise<Awaited<Result>>
    : never;
};

export class PhoneModule {
  constructor(
    readonly name: string,
    readonly operations: (world: World) => NamedOperations,
  ) {}
}

/**
 * Operations of one of the app's native modules. Several files may each bring some of the same
 * module. An operation refuses by throwing a `Refusal`.
 */
export function nativeModule<Contract extends object>(
  name: string,
  operations: (world: World) => Operations<Contract>,
) {
  return new PhoneModule(name, (world) => ({ ...operations(world) }));
}

/** Operations of something that every phone has. */
export function facility<Name extends keyof PhoneFacilities & string>(
  name: Name,
  operations: (world: World) => Operations<PhoneFacilities[Name]>,
) {
  return nativeModule<PhoneFacilities[Name]>(name, operations);
}
