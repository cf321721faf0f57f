import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { ERROR_TIMEOUT } from '../../editor/ui/errorCodes';
import { explainError } from '../../editor/ui/explainError';
import { hostChannel } from './hostChannel';

type Markers = Record<string, unknown>;

/** The name of the first field is spelt as hosts know it. */
export interface RemoteCall {
  event: 'remoteInvoke';
  funtionName: string;
  functionArgs?: unknown[] | null;
  msgMarkers?: Markers | null;
}

export interface RemoteAnswer {
  event: 'remoteInvokeResponse';
  msgMarkers?: Markers | null;
  resp?: unknown[];
  error?: { errResp: unknown };
}

interface Invokable {
  /** Takes a callback for its result and one for errors as its last arguments. */
  isAsync: boolean;
  /** Without it, every host may call. */
  allowedDomains?: string[];
}

interface PendingCall {
  callback?: (...values: any[]) => void;
  error?: (error: any) => void;
}

const remoteInvoke = feature<EditorUi>()({
  /** Calls a function of the page that holds the editor. */
  remoteInvoke(
    remoteFn: string,
    remoteFnArgs: unknown[] | null,
    msgMarkers: Markers | null,
    callback: (...values: any[]) => void,
    error: (error: any) => void,
  ): void {
    let isAccepting = true;
    const timer = window.setTimeout(() => {
      isAccepting = false;
      error({ code: ERROR_TIMEOUT, message: qzResources.get('timeout') });
    }, this.timeout);
    const once =
      (handler: (...values: any[]) => void) =>
      (...values: any[]): void => {
        window.clearTimeout(timer);
        if (isAccepting) handler(...values);
      };
    const markers = { ...msgMarkers, callbackId: this.remoteInvokeCallbacks.length };
    this.remoteInvokeCallbacks.push({ callback: once(callback), error: once(error) });
    const call: RemoteCall = {
      event: 'remoteInvoke',
      funtionName: remoteFn,
      functionArgs: remoteFnArgs,
      msgMarkers: markers,
    };
    if (this.remoteWin) hostChannel.send(call);
    else this.remoteInvokeQueue.push(JSON.stringify(call));
  },

  /** The host takes calls from now on. Those that waited go first. */
  openRemoteChannel(): void {
    this.remoteWin = hostChannel.host;
    for (const call of this.remoteInvokeQueue.splice(0)) hostChannel.post(call);
  },

  handleRemoteInvokeResponse({ msgMarkers, error, resp }: RemoteAnswer): void {
    const id = (msgMarkers?.callbackId ?? null) as number | null;
    const pending = Number.isInteger(id) ? this.remoteInvokeCallbacks[id!] : undefined;
    if (!pending?.callback) throw new Error(`No callback for ${id}`);
    this.remoteInvokeCallbacks[id!] = {};
    if (error) pending.error!(error.errResp);
    else pending.callback(...(resp ?? []));
  },

  /** Runs what the host may call, and answers. */
  handleRemoteInvoke({ funtionName: name, functionArgs, msgMarkers }: RemoteCall, origin: string): void {
    const answer = (fields: Pick<RemoteAnswer, 'resp' | 'error'>): void =>
      hostChannel.send({ event: 'remoteInvokeResponse', msgMarkers, ...fields });
    // Errors have no fields that would get into a message by themselves.
    const fail = (error: unknown): void =>
      answer({ error: { errResp: error instanceof Error ? { message: explainError(error) } : error } });
    const { remoteInvokableFns: known } = this;
    const invokable = Object.hasOwn(known, name) ? known[name] : null;
    const run = (this as unknown as Record<string, unknown>)[name];
    if (!invokable || typeof run !== 'function') {
      fail(`Invalid Call: ${name} is not found.`);
      return;
    }
    if (invokable.allowedDomains && !invokable.allowedDomains.some(domain => origin === `https://${domain}`)) {
      fail(`Invalid Call: ${name} is not allowed.`);
      return;
    }
    const args = Array.isArray(functionArgs) ? functionArgs : [];
    try {
      if (invokable.isAsync) {
        const succeed = (...resp: unknown[]): void => answer({ resp });
        run.call(this, ...args, succeed, (error: unknown) => fail(error ?? 'Unkown Error'));
      } else {
        answer({ resp: [run.apply(this, args)] });
      }
    } catch (error) {
      fail(`Invalid Call: An error occurred, ${(error as Error).message}`);
    }
  },
});

type RemoteInvoke = typeof remoteInvoke;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends RemoteInvoke {
    /** The window that takes calls; null until the host says that it does. */
    remoteWin: Window | null;
    remoteInvokeQueue: string[];
    /** Calls by their ids. */
    remoteInvokeCallbacks: PendingCall[];
    /** The operations that the host may call. */
    remoteInvokableFns: Record<string, Invokable>;
  }
}
extend(EditorUi, remoteInvoke);
// A page has one host, so these may be shared by all of its windows.
Object.assign(EditorUi.prototype, { remoteWin: null, remoteInvokeQueue: [], remoteInvokeCallbacks: [] });
EditorUi.prototype.remoteInvokableFns = {
  getEmbeddedText: { isAsync: false },
  importGraphML: { isAsync: true },
  convertLucidChart: { isAsync: true },
};
