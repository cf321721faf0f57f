/**
 * The page that holds the editor in a frame or has opened its window, and the messages to and from it. Diagrams only go
 * to the site from which the first message came: whatever page stands in that window later gets none.
 */
class HostChannel {
  /** Null in a page that nobody holds. */
  readonly host: Window | null;
  private origin: string | null = null;

  constructor() {
    const host: Window = window.opener ?? window.parent;
    this.host = host === window ? null : host;
  }

  /** True for a message of the host. The first one tells where answers go. */
  accept({ source, origin }: MessageEvent): boolean {
    if (!this.host || source !== this.host) return false;
    this.origin ??= origin;
    return origin === this.origin;
  }

  post(message: string): void {
    // Pages without a site of their own, such as local files, can't be named.
    const isNamed = this.origin !== null && this.origin !== 'null';
    this.host?.postMessage(message, isNamed ? this.origin! : '*');
  }

  send(message: object): void {
    this.post(JSON.stringify(message));
  }
}

export const hostChannel = new HostChannel();

export const isEmbedded = urlParams.embed === '1';
/** Messages are objects as JSON; otherwise, diagrams are sent as they are. */
export const usesJson = urlParams.proto === 'json';
/** The host takes the editor away after a save, or after one of two kinds of it. */
export const leavesOnSave = urlParams.saveAndExit === '1' || urlParams.noSaveBtn === '1';
