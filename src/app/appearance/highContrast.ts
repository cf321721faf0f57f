import { extend, feature, wrap } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi';
import { qzSettings } from '../start/qzSettings';

/** When the style sheet applies. */
const ALWAYS = 'all';
const NEVER = 'not all';
/** High contrast follows the system, as it does when a page starts. */
const BY_SYSTEM = '(forced-colors: active)';

/** The page's style sheet for high contrast; null on pages without it. */
export const getContrastSheet = (): HTMLLinkElement | null =>
  document.querySelector<HTMLLinkElement>('#high-contrast-stylesheet');

const highContrast = feature<EditorUi>()({
  isHighContrast(): boolean {
    const media = getContrastSheet()?.media;
    return media === ALWAYS || (media !== undefined && media !== NEVER && window.matchMedia(BY_SYSTEM).matches);
  },

  /** A choice that agrees with the system goes back to following it. */
  setHighContrast(value: boolean): void {
    const sheet = getContrastSheet();
    if (!sheet || value === this.isHighContrast()) return;
    if (value === window.matchMedia(BY_SYSTEM).matches) sheet.media = BY_SYSTEM;
    else sheet.media = value ? ALWAYS : NEVER;
  },
});

type HighContrast = typeof highContrast;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends HighContrast {}
}
extend(EditorUi, highContrast);

wrap(
  EditorUi.prototype,
  'createUi',
  previous =>
    function () {
      const { highContrast: stored } = qzSettings.settings;
      if (stored != null) this.setHighContrast(stored);
      previous.call(this);
    },
);
