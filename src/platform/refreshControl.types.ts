export interface RefreshControlProps {
  /** Shows that the list is being fetched anew. */
  refreshing: boolean;
  /** The user has pulled the list down. */
  onRefresh: () => void;
}
