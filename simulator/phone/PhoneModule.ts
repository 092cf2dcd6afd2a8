import type { PhoneFacilities } from '@platform/simulated/facilities.types';
import type { World } from '../world/World';

type Operation = (...args: never[]) => unknown;
export type NamedOperations = Readonly<Record<string, Operation | undefined>>;

/**
 * The operations of a native module, as declared by the app in a type such as `SystemModuleContract`. Here,
 * they may also return their result without a promise.
 */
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
 * Implements operations of a native module. Several files can implement the same module. To reject a call,
 * throw a `ServiceError` or a `PhoneError`.
 */
export function nativeModule<Contract extends object>(
  name: string,
  operations: (world: World) => Operations<Contract>,
) {
  return new PhoneModule(name, operations);
}

/**
 * Implements operations of a facility: a part of the phone that the app accesses through React Native or a
 * package, and not through its own native modules.
 */
export function facility<Name extends keyof PhoneFacilities & string>(
  name: Name,
  operations: (world: World) => Operations<PhoneFacilities[Name]>,
) {
  return nativeModule<PhoneFacilities[Name]>(name, operations);
}
