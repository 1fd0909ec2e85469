/**
 * Large records, each with a small card that tells what lists show of it: reading fifty records whole takes as long as
 * starting the app.
 */
export interface RecordBox {
  /** By key. */
  readCards(): Promise<Map<string, unknown>>;
  /** Undefined if there is no such record. */
  read(key: string): Promise<unknown>;
  /**
   * Reads and writes a record and its card in one step: of two changes at once none is lost, not even if they come from
   * two tabs. `change` gets what `read` would give; if it returns nothing, nothing is written. It is called again if the
   * browser closes the database meanwhile.
   */
  change(key: string, change: (record: unknown) => { record: unknown; card: unknown } | undefined): Promise<void>;
  remove(key: string): Promise<void>;
}
