import { extend, feature } from '../../core/compose';
import { App } from './App';
import type { RecentEntry } from './recentFiles';

/** Commands that the desktop carries out in its own way. */
const applicationActions = feature<App>()({
  /** Opens a file of the list of recent ones; the desktop opens its path. */
  openRecentEntry(entry: RecentEntry): void {
    this.loadFile(entry.id);
  },

  exit(): void {
    window.close();
  },
});

type ApplicationActions = typeof applicationActions;
declare module './App' {
  interface App extends ApplicationActions {}
}
extend(App, applicationActions);
