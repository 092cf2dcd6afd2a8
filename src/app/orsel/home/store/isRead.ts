/** The cloud writes the mark as a number or as text. */
export const isRead = ({ read }: { read?: number | string | null }) => Number(read) === 1;
