export interface RefreshControlProps {
  /** True while the list reloads. */
  refreshing: boolean;
  /** Called when the user has pulled the list down. */
  onRefresh: () => void;
  /** Extra distance of the indicator from the top, for lists that begin with a header. */
  offset?: number;
}
