import { extend, feature } from '../../../core/compose';
import { type ApplyLink, LinkDialog } from '../../dialogs/LinkDialog';
import { EditorUi } from './EditorUi';

const linkDialog = feature<EditorUi>()({
  /** Asks for a link. Later layers also offer pages and documents, and in which window the link opens. */
  showLinkDialog(
    value: string,
    buttonLabel: string,
    fn: ApplyLink,
    _showNewWindowOption?: boolean,
    _linkTarget?: string | null,
  ): void {
    const dialog = new LinkDialog(this, value, buttonLabel, fn);
    this.openDialog(dialog.container, { width: 420 });
    dialog.init();
  },

  /** What a link to an address says. */
  getLinkTitle(href: string): string {
    return this.editor.graph.getLinkTitle(href);
  },
});

type LinkDialogs = typeof linkDialog;
declare module '../../graph/Graph' {
  interface Graph {
    /** Asks for a link on behalf of the graph; there only in a window. */
    showLinkDialog?: LinkDialogs['showLinkDialog'];
  }
}
declare module './EditorUi' {
  interface EditorUi extends LinkDialogs {}
}
extend(EditorUi, linkDialog);
