/** On a phone it is `refused` until the person has allowed it. Other computers have no sensor for steps. */
export type PedometerAccess = 'allowed' | 'refused' | 'missing';

export interface Pedometer {
  access(): Promise<PedometerAccess>;
  /** Asks the person. Browsers let us do so only in a tap. */
  ask(): Promise<PedometerAccess>;
  /**
   * Calls back with the running count, at once and after each step, until `life` ends. It goes on from run to run and is
   * never 0, which stands for "no count yet" among those who remember it.
   */
  watch(onCount: (count: number) => void, life: AbortSignal): void;
}
