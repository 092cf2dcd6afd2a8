/** Corner radius of boxes inside cards and pages, and of toasts. */
export const RADIUS = 12;

/** Corner radius of cards, sheets and popups. */
export const CARD_RADIUS = 18;
