export const isRead = ({ read }: { read?: number | string | null }) => Number(read) === 1;
