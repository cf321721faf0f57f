import { CorvaneClient } from './CorvaneClient';

/** Tokens are renewed when this part of their time is over. */
const renewalPart = 0.9;

/** A client whose tokens hold for a while only: it gets a new one before that is over. */
export abstract class RenewingClient extends CorvaneClient {
  tokenRefreshThread: number | null = null;
  /** How long the present token holds, in milliseconds. */
  tokenRefreshInterval = 0;

  /** Gets a new token, without asking the user. */
  protected abstract renew(): void;

  /** The present token holds for so many seconds from now on. */
  protected renewInTime(seconds: number): void {
    this.stopTokenRefresh();
    this.tokenRefreshInterval = seconds * 1000;
    this.tokenRefreshThread = window.setTimeout(() => this.renew(), this.tokenRefreshInterval * renewalPart);
  }

  stopTokenRefresh(): void {
    if (this.tokenRefreshThread !== null) window.clearTimeout(this.tokenRefreshThread);
    this.tokenRefreshThread = null;
  }
}
