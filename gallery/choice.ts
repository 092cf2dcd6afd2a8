import type { LocaleCode } from '@orsel/i18n/Local';

/** The selected example and the phone's settings. They are passed in the URL of the iframe. */
export interface Choice {
  group: string;
  example: string;
  language: LocaleCode;
  os: 'android' | 'ios';
}

export function previewUrl(choice: Choice): string {
  const parameters = new URLSearchParams({ ...choice, world: 'gallery' });
  const simulator = new URLSearchParams(window.location.search).get('simulator');
  if (simulator) {
    parameters.set('simulator', simulator);
  }
  return `?${parameters}`;
}

/** Returns undefined in the page that contains the iframes. */
export function choiceFromUrl(): Choice | undefined {
  const { group, example, language, os } = Object.fromEntries(
    new URLSearchParams(window.location.search),
  );
  return group && example
    ? {
        group,
        example,
        language: language === 'zhCN' || language === 'zhHK' ? language : 'en',
        os: os === 'ios' ? 'ios' : 'android',
      }
    : undefined;
}
