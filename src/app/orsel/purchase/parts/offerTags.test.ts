import { parseTags } from './offerTags';

test.each([
  [undefined, {}],
  ['not JSON', {}],
  ['{"v":2,"title":{"text":"New"}}', {}],
  ['{"v":1,"title":"New","content":{"bgColor":"red"}}', {}],
  [
    '{"v":1,"title":{"text":"New","textSize":14,"bgColor":7}}',
    { title: { text: 'New', textSize: 14 } },
  ],
])('parses the tags in %s as %j', (extra, tags) => {
  expect(JSON.parse(JSON.stringify(parseTags(extra)))).toEqual(tags);
});
