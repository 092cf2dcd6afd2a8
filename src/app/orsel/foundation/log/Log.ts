import { SystemModule } from '@platform/native/SystemModule';
import { hideSecretArguments, hideSecrets } from './hideSecrets';
import { maskSensitiveInfo } from './maskSensitiveInfo';

// Each call writes one line to the phone's log, which users can send to support. Logging never throws.
// Don't log secrets: only values with well-known names, such as "token", are hidden.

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
    // A circular object, or a getter that throws.
    return '"(cannot be written)"';
  }
}

function replacer(name: string, value: unknown): unknown {
  if (value instanceof Error) {
    // JSON.stringify skips these two, because they aren't enumerable.
    return { ...value, name: value.name, message: value.message };
  }
  return typeof value === 'bigint' ? String(value) : hideSecrets(name, value);
}
