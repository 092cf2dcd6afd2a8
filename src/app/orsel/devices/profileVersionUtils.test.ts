/*
 * Checks that versions compare number by number, and that ranges include only their lower bound.
 */
import { profileVersionUtils } from './profileVersionUtils';

// Missing parts count as 0. An empty version is NaN only in its first part, so against 1.2 the
// second part decides: 0 - 2 is negative.
test.each([
  ['1.2', '1.2.0', true],
  ['1.2', '1.2.1', false],
  ['1', '1.0.0.5', false],
  ['1.10', '1.9', true],
  ['2.0', '10.0', false],
  ['1.07', '1.7', true],
  ['1.2', '1.2', true],
  // Parts that aren't numbers count as equal.
  ['1.beta.4', '1.2.3', true],
  ['1.beta.0', '1.2.3', false],
  ['', '1.0.0', true],
  ['', '1.2', false],
])('version "%s" is at least %s: %s', (version, bound, isAtLeast) => {
  // Both methods take the bound first and check the second version against it.
  expect(profileVersionUtils.compareVersion(bound, version)).toBe(isAtLeast);
  expect(profileVersionUtils.isVersionLessThan(bound, version)).toBe(!isAtLeast);
});

// 1.4.9 fails at its second part, 4 - 5, before the 9 is compared.
test.each([
  ['1.5', '1.5', '2.0', true],
  ['2.0', '1.5', '2.0', false],
  ['1.4.9', '1.5', '', false],
  ['3.0', 'null', '4.0', true],
  ['4.0', null, '4.0', false],
  ['beta', undefined, '', true],
])('version %s is in the range from "%s" to "%s": %s', (version, minimum, maximum, inside) => {
  expect(profileVersionUtils.isShowWithVersion(version, minimum, maximum)).toBe(inside);
});
