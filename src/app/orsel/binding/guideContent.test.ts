import { setLanguage } from '@orsel/i18n/strings';
import { guideContent } from './guideContent';

test('a guide speaks the language of the user, as far as it can', () => {
  setLanguage('en');
  const AddGuide = {
    ...{ AuthIcons: ['a'], AuthIcons_en: [], AuthText: 'text', AuthText_en: '' },
    ...{ SoftAPIcons: ['b'], SoftAPIcons_zhCN: ['c'], SoftAPText_en: 'join' },
  };
  const model = { Resources: { AddGuide } };
  expect(guideContent(model)).toEqual({ pictures: [], text: 'text' });
  expect(guideContent(model, 'SoftAP')).toEqual({ pictures: ['b'], text: 'join' });
  expect(guideContent({ Resources: {} })).toEqual({ pictures: [] });
});
