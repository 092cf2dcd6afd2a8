export interface RefreshControlProps {
  refreshing: boolean;
  onRefresh: () => void;
  /** Extra distance of the indicator from the top, for lists that begin with a header. */
  offset?: number;
}
