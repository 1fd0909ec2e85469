/**
 * The phone's way into the network that a bike opens to be set up, as its native side answers: a method for each call, with
 * the arguments under their names. Replies are read by whoever asked.
 */
export interface SoftApNetworkChannel {
  /** From now on requests go over the bike's network, if the phone is in it. True when it is. */
  bindSoftApNetwork(): Promise<unknown>;
  unbindNetwork(): Promise<unknown>;
  /** Gives whatever answer arrives, and follows no redirect. A failure names the cause: "timeout", "connection" … */
  softApHttp(call: { httpMethod: 'GET' | 'POST'; path: string; body: string | undefined }): Promise<unknown>;
  scanNearbyWifi(): Promise<unknown>;
}

/** What else the phone lets the app do with its Wi-Fi */
export interface PhoneWifi {
  /** False where nobody may list networks: people type the name then. */
  readonly canScan: boolean;
  /** Where the bike's own page lies, for browsers, which may be kept from talking to it. */
  readonly portalAddress?: string;
  /** Whether the app may know which networks there are. Phones count that as knowing where it is. */
  askForLocation(): Promise<boolean>;
  /** Opens the phone's list of networks. False when there is no way into it. */
  openSettings(): Promise<boolean>;
}
