import type { View } from '../bare/Views';

/** What somebody looks for: what is written there, or what a screen reader says. */
export type TextMatcher = string | RegExp;

const fits = (wanted: TextMatcher, text: unknown) =>
  typeof text === 'string' && (typeof wanted === 'string' ? text === wanted : wanted.test(text));

export const hasText = (wanted: TextMatcher, view: View) =>
  fits(wanted, textOf(view)) || fits(wanted, view.props.accessibilityLabel);

/** Of a view that is one; React may have given it in pieces. */
export const textOf = ({ kind, children }: View) =>
  kind === 'RCTText' ? writtenIn(children).join('') : undefined;

const writtenIn = (views: readonly View[]): string[] =>
  views.flatMap(({ props, children }) =>
    typeof props.text === 'string' ? [props.text] : writtenIn(children),
  );

export interface VisibleView extends View {
  /** It lies in something that takes a touch. */
  readonly isTouchable: boolean;
}

/** All that can be seen, what lies in front last. */
export const findVisibleViews = (views: readonly View[], isInTouchable = false): VisibleView[] =>
  views.flatMap((view) => {
    const isTouchable = isInTouchable || takesTouch(view);
    return isHidden(view)
      ? []
      : [{ ...view, isTouchable }, ...findVisibleViews(view.children, isTouchable)];
  });

const takesTouch = ({ props }: View) =>
  props.onClick === true &&
  (props.accessibilityState as { disabled?: boolean } | undefined)?.disabled !== true;

const isHidden = ({ props }: View) =>
  props.display === 'none' ||
  props.accessibilityElementsHidden === true ||
  props.importantForAccessibility === 'no-hide-descendants';
