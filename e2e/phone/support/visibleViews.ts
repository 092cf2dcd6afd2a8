import type { View } from '../bare/Views';

/** Matches the text or the accessibility label of a view. */
export type TextMatcher = string | RegExp;

const matchesText = (matcher: TextMatcher, text: unknown) =>
  typeof text === 'string' && (typeof matcher === 'string' ? text === matcher : matcher.test(text));

export const hasText = (matcher: TextMatcher, view: View) =>
  matchesText(matcher, getText(view)) || matchesText(matcher, view.props.accessibilityLabel);

/** Returns the text of a text view. React may split it over several children. */
export const getText = ({ kind, children }: View) =>
  kind === 'RCTText' ? collectText(children).join('') : undefined;

const collectText = (views: readonly View[]): string[] =>
  views.flatMap(({ props, children }) =>
    typeof props.text === 'string' ? [props.text] : collectText(children),
  );

export interface VisibleView extends View {
  /** True if the view or one of its parents handles touches. */
  readonly isTouchable: boolean;
}

/** Returns all visible views. Later ones cover earlier ones. */
export const findVisibleViews = (views: readonly View[], isInTouchable = false): VisibleView[] =>
  views.flatMap((view) => {
    const isTouchable = isInTouchable || handlesTouch(view);
    return isHidden(view)
      ? []
      : [{ ...view, isTouchable }, ...findVisibleViews(view.children, isTouchable)];
  });

const handlesTouch = ({ props }: View) =>
  props.onClick === true &&
  (props.accessibilityState as { disabled?: boolean } | undefined)?.disabled !== true;

const isHidden = ({ props }: View) =>
  props.display === 'none' ||
  props.accessibilityElementsHidden === true ||
  props.importantForAccessibility === 'no-hide-descendants';
