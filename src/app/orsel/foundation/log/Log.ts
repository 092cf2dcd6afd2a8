import { SystemModule } from '@platform/native/SystemModule';
import { hideSecretArguments, hideSecrets } from './hideSecrets';
import { maskSensitiveInfo } from './maskSensitiveInfo';

// One line a call goes to the phone's log, which a user may send in with a complaint. Logging never
// fails. What is secret doesn't belong here; what slips in by its usual name is hidden.

export function Log(...values: unknown[]): void {
  SystemModule.Log_I(formatLine(values));
}

export function Log_W(...values: unknown[]): void {
  SystemModule.Log_W(formatLine(values));
}

export function Log_D(...values: unknown[]): void {
  SystemModule.Log_D(formatLine(values));
}

function formatLine(values: unknown[]): string {
  return maskSensitiveInfo(`[${hideSecretArguments(values).map(toJson).join(',')}]`);
}

function toJson(value: unknown): string {
  try {
    return JSON.stringify(value, replacer) ?? 'null';
  } catch {
    // It holds itself, or fails when it is read.
    return '"(cannot be written)"';
  }
}

function replacer(name: string, value: unknown): unknown {
  if (value instanceof Error) {
    // These two would be left out otherwise.
    return { ...value, name: value.name, message: value.message };
  }
  return typeof value === 'bigint' ? String(value) : hideSecrets(name, value);
}
