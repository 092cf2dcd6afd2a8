import { zoomTo } from './zoom';

const screen = { width: 400, height: 800 };
const unzoomed = { scale: 1, x: 0, y: 0 };
const corner = { x: 0, y: 0 };

test.each([
  ['the middle', { x: 200, y: 400 }, { scale: 2, x: 0, y: 0 }],
  ['a corner', corner, { scale: 2, x: 200, y: 400 }],
])('keeps the point under the fingers in place: %s', (_, at, expected) => {
  expect(zoomTo(2, unzoomed, at, screen)).toEqual(expected);
});

test('limits the zoom, and never makes the picture smaller than the screen', () => {
  const large = zoomTo(9, unzoomed, corner, screen);
  expect(large).toEqual({ scale: 5, x: 800, y: 1600 });
  expect(zoomTo(0.2, large, { x: 300, y: 100 }, screen)).toEqual(unzoomed);
});
