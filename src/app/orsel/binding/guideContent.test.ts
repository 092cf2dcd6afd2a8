import { setLanguage } from '@orsel/i18n/strings';
import { guideContent } from './guideContent';

test('returns the translated guide, or the default text if the translation is empty', () => {
  setLanguage('en');
  const AddGuide = {
    AuthIcons: ['a'],
    // Hides the default pictures.
    AuthIcons_en: [],
    AuthText: 'text',
    AuthText_en: '',
    SoftAPIcons: ['b'],
    SoftAPIcons_zhCN: ['c'],
    SoftAPText_en: 'join',
  };
  const model = { Resources: { AddGuide } };
  expect(guideContent(model)).toEqual({ pictures: [], text: 'text' });
  expect(guideContent(model, 'SoftAP')).toEqual({ pictures: ['b'], text: 'join' });
  expect(guideContent({ Resources: {} })).toEqual({ pictures: [] });
});
