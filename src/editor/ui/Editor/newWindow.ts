import { extend, feature } from '../../../core/compose';
import { Editor } from './Editor';

const newWindow = feature<Editor>()({
  /** The address of an empty editor page. It answers "ready" once it can take a diagram. */
  getEditBlankUrl(query: string): string {
    return location.pathname + query;
  },

  /** Opens a copy of a diagram in a window of its own. */
  editAsNew(xml: string, title?: string | null): void {
    const query = new URLSearchParams({
      ...(title ? { title } : {}),
      ...(urlParams.ui ? { ui: urlParams.ui } : {}),
      client: '1',
    });
    const target = this.graph.openLink(this.getEditBlankUrl(`?${query}`), null, true);
    const answer = (event: MessageEvent): void => {
      if (event.data !== 'ready' || event.source !== target) return;
      window.removeEventListener('message', answer);
      target?.postMessage(xml, '*');
    };
    window.addEventListener('message', answer);
  },
});

type NewWindow = typeof newWindow;
declare module './Editor' {
  interface Editor extends NewWindow {}
}
extend(Editor, newWindow);
