/** Why a screen asks who the signed-in user is on a lock. */
export const LockUserPurpose = { THEME: 1, TEMP_PASSWORD: 2, VISITOR: 3 } as const;
