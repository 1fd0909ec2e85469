/** A connection over which both sides speak whenever they like: we in texts, the other side in texts and bytes. */
export interface Socket {
  send(text: string): void;
}

export interface SocketListener {
  onText(text: string): void;
  onBytes(bytes: Uint8Array): void;
  /** The other side ended it, or the network did. */
  onClose(): void;
}

/**
 * Resolves once it is open, or with nothing if it can't be: browsers don't say why. When `life` ends, the connection
 * ends at once, also while it is being made, and the listener hears no more of it.
 */
export type OpenSocket = (address: string, listener: SocketListener, life: AbortSignal) => Promise<Socket | undefined>;
