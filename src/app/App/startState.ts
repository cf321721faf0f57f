import { extend, feature } from '../../core/compose';
import { MODE_GOOGLE } from '../files/modes';
import { getService, isServiceOn } from '../storage/services';
import { App } from './App';

/** What an outside storage says when its user opens the editor from there. */
interface StartState {
  userId?: string;
  /** Where new documents go. */
  folderId?: string;
}

function readState(): StartState | null {
  if (!urlParams.state || !isServiceOn(getService(MODE_GOOGLE)!)) return null;
  try {
    const state = JSON.parse(decodeURIComponent(urlParams.state));
    return state && typeof state === 'object' ? state : null;
  } catch {
    return null;
  }
}

const startState = feature<App>()({
  /** Takes over who signs in, where new documents go, and the file that older links name in the query. */
  applyStartState(): void {
    this.stateArg = readState();
    const { fileId } = urlParams;
    const { userId } = this.stateArg ?? {};
    if (userId && !location.hash) this.whenClientReady(MODE_GOOGLE, () => this.drive?.setUserId(userId));
    if (!fileId) return;
    history.replaceState(null, '', `${location.pathname}${this.getSearch(['fileId'])}#G${fileId}`);
    delete urlParams.fileId;
  },
});

type StartStates = typeof startState;
declare module './App' {
  interface App extends StartStates {
    stateArg: StartState | null;
  }
}
extend(App, startState);
App.prototype.stateArg = null;
