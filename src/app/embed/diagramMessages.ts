import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { hostChannel } from './hostChannel';

const diagramMessages = feature<EditorUi>()({
  /** True while somebody takes the diagram. Otherwise, the user learns that it can't be saved, and how to keep it. */
  hasListener(): boolean {
    if (!hostChannel.host?.closed) return true;
    const wayOut = { label: qzResources.get('makeCopy'), action: () => (this as unknown as App).copyDocument() };
    this.handleError({ message: qzResources.get('hostClosed'), wayOut });
    return false;
  },

  /** A message for the host, with the place that the diagram takes. */
  createLoadMessage(name: string): Record<string, unknown> {
    const { x, y, width, height } = this.editor.graph.getGraphBounds();
    return { event: name, bounds: { x, y, width, height }, scale: this.editor.graph.view.scale };
  },

  /** The document as the host gets it: with its pages, where these are in use. */
  getEmbeddedText(): string {
    const hasPages = urlParams.pages !== '0' || (this.pages?.length ?? 0) > 1;
    return hasPages ? this.getFileText({ form: 'xml' }) : qzUtils.getXml(this.editor.getGraphXml());
  },
});

type DiagramMessages = typeof diagramMessages;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DiagramMessages {}
}
extend(EditorUi, diagramMessages);
