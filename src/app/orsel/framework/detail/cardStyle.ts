import { CARD_RADIUS } from '@components/RADIUS';
import { COLOR } from '@orsel/foundation/constants/COLOR';

/** The white boxes on device screens. */
export const cardStyle = { borderRadius: CARD_RADIUS, backgroundColor: COLOR.COLOR_WHITE } as const;

export const wideCardStyle = { ...cardStyle, width: '100%' } as const;
