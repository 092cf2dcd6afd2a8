export interface RefreshControlProps {
  /** Shows that the list is being fetched anew. */
  refreshing: boolean;
  /** The user has pulled the list down. */
  onRefresh: () => void;
  /** How much lower the indicator rests, where it lies over the list. */
  offset?: number;
}
