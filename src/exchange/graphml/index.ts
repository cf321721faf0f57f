/*
 * Gives the editor's interface its GraphML import. Each call makes a codec of its own, so nothing
 * read from one document carries over to the next.
 */
import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { qzGraphMlCodec } from './qzGraphMlCodec';
import { qzGraphMlConstants } from './qzGraphMlConstants';
import { qzGraphMlConverters } from './qzGraphMlConverters';

const graphMl = feature<EditorUi>()({
  doImportGraphML(
    xml: string,
    done?: ((xml: string) => void) | null,
    onError?: ((error: unknown) => void) | null,
  ): void {
    new qzGraphMlCodec().decode(xml, done, onError);
  },
});

type GraphMl = typeof graphMl;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends GraphMl {}
}
// The declaration above only informs the compiler; the method itself is added here, when the
// module loads.
extend(EditorUi, graphMl);

// Plug-ins look for the reader, and what it knows, among the page's globals.
Object.assign(globalThis, { qzGraphMlCodec, qzGraphMlConstants, qzGraphMlConverters });
