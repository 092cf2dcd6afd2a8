/**
 * Has no unknown value: the phone's module reports unknown as connected.
 */
export interface Connectivity {
  isConnected: boolean;
}
