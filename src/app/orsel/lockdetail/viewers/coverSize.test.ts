import { coverSize } from './coverSize';

test.each([
  [0, 375, 632],
  [90, 375, 632],
  [180, 320, 400],
  [270, 600, 500],
])('covers the slide with a picture that is rotated by %p degrees (slide: %p x %p)', (...row) => {
  const [turn, width, height] = row;
  const box = coverSize(turn, { width, height });
  expect(box.width).toBeGreaterThanOrEqual(width - 0.01);
  expect(box.height).toBeGreaterThanOrEqual(height - 0.01);
});
