/** The cloud sends a number or a string. */
export const isRead = ({ read }: { read?: number | string | null }) => Number(read) === 1;
