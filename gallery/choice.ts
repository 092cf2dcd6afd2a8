import type { LocaleCode } from '@orsel/i18n/Local';

/** What a phone of the gallery shows. It travels in the address of the phone's frame. */
export interface Choice {
  group: string;
  specimen: string;
  language: LocaleCode;
  kind: 'android' | 'ios';
}

export function previewUrl(choice: Choice): string {
  const parameters = new URLSearchParams({ ...choice, world: 'gallery' });
  // Where the simulator is, unless it has its usual port.
  const simulator = new URLSearchParams(window.location.search).get('simulator');
  if (simulator) {
    parameters.set('simulator', simulator);
  }
  return `?${parameters}`;
}

/** None in the page around the phones. */
export function choiceFromUrl(): Choice | undefined {
  const { group, specimen, language, kind } = Object.fromEntries(
    new URLSearchParams(window.location.search),
  );
  return group && specimen
    ? {
        group,
        specimen,
        language: language === 'zhCN' || language === 'zhHK' ? language : 'en',
        kind: kind === 'ios' ? 'ios' : 'android',
      }
    : undefined;
}
