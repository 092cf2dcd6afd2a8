import { CARD_RADIUS } from '@components/RADIUS';
import { COLOR } from '@orsel/foundation/constants/COLOR';

/** The white cards on which all stands. */
export const cardStyle = { borderRadius: CARD_RADIUS, backgroundColor: COLOR.COLOR_WHITE } as const;

/** One that has the whole width for itself. */
export const wideCardStyle = { ...cardStyle, width: '100%' } as const;
