import { extend, feature, wrap } from '../../core/compose';
import { Sidebar } from '../../editor/sidebar/Sidebar';
import { qzSettings } from '../start/qzSettings';

/** A deployment under this name shows only the libraries that its address asks for. */
const EXCLUSIVE_SERVICE = 'Plexigram';

/** Which libraries are shown: those that the user has chosen, the address asks for or everyone gets. */
const shownLibraries = feature<Sidebar>()({
  /** The ids of the chosen libraries, separated by ";". `force` takes an empty choice for a choice. */
  getShownEntries(entries?: string | null, force?: boolean | null): Set<string> {
    const sources: string[] = [];
    if (entries != null && (force || entries)) sources.push(entries);
    else {
      const { libs } = urlParams;
      if (libs) sources.push(decodeURIComponent(libs));
      // Only some deployments give their service a name.
      const isExclusive = !!libs && (this.editorUi as any).getServiceName?.() === EXCLUSIVE_SERVICE;
      if (!isExclusive) sources.push(qzSettings.settings ? qzSettings.getLibraries() : Sidebar.defaultEntries);
    }
    const ids = sources.join(';').split(';');
    return new Set(ids.map(id => (Object.hasOwn(this.libAliases, id) ? this.libAliases[id] : id)));
  },

  /** Shows exactly the chosen libraries. The search has a switch of its own. */
  showEntries(entries?: string | null, remember?: boolean | null, force?: boolean | null): void {
    if (remember) {
      qzSettings.setLibraries(entries ?? '');
      qzSettings.save();
    }
    const shown = this.getShownEntries(entries, force);
    for (const { id, prefix, libs } of this.configuration) {
      if (id !== 'search') this.showPalettes(prefix ?? '', libs ?? [id], shown.has(id));
    }
    for (const { id, libs } of this.getCustomEntries()) {
      libs.forEach((_library, index) => {
        this.showPalette(`${id}.${index}`, shown.has(id));
      });
    }
  },
});

type ShownLibraries = typeof shownLibraries;
declare module '../../editor/sidebar/Sidebar' {
  interface Sidebar extends ShownLibraries {
    /** Libraries that have got another id, by their former one. */
    libAliases: Record<string, string>;
  }
}
extend(Sidebar, shownLibraries);
Sidebar.prototype.libAliases = {};

wrap(
  Sidebar.prototype,
  'build',
  previous =>
    function (palettes) {
      previous.call(this, palettes);
      if (palettes) return;
      this.showEntries();
      if (qzSettings.settings?.search === false) this.showPalette('search', false);
    },
);
