/*
 * Builds a link to the page that is open now, with the display options in the query and the source
 * of the diagram behind the "#". `createLink` chooses the source and adds a title to what
 * `getParameters` returns.
 */
import { qzConstants } from '../../core/util/qzConstants';
import { Graph } from '../../editor/graph';
import type { EditorUi } from '../../editor/ui/EditorUi';
import type { EmbedOptions } from './EmbedOptionsDialog';

/** How the diagram is shown by whoever follows the link. */
function getParameters(ui: EditorUi, options: EmbedOptions): Record<string, string> {
  const { linkTarget, linkColor, lightbox, editLink, layers, tags } = options;
  // The other options only count together with the lightbox, so without it none of them reaches
  // the link.
  if (!lightbox) return {};
  return {
    lightbox: '1',
    ...(linkTarget !== 'auto' && { target: linkTarget }),
    ...(linkColor && linkColor !== qzConstants.NONE && { highlight: linkColor.replace('#', '') }),
    ...(editLink && { edit: editLink }),
    ...(layers && { layers: '1' }),
    ...(tags && { tags: '{}' }),
    ...(ui.editor.graph.foldingEnabled && { nav: '1' }),
  };
}

/** A link that opens the diagram: from its public address, from its storage, or out of the link itself. */
export function createLink(ui: EditorUi, options: EmbedOptions, publicUrl: string | null): string {
  const file = ui.getCurrentFile();
  // The public address wins over the hash of the file. If both are missing or empty, `content`
  // falls back to a compressed copy.
  const hash: string | null = publicUrl ? `U${encodeURIComponent(publicUrl)}` : (file?.getHash() ?? null);
  const parameters = getParameters(ui, options);
  const title: string | undefined = file?.getTitle();
  const isNamed = title && title !== (ui as { defaultFilename?: string }).defaultFilename;
  // A link that relies on the file's own hash gets no title.
  if (isNamed && (publicUrl || !hash)) parameters.title = title;
  const query = Object.entries(parameters).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  // A function, so that the diagram is written out only when the link has to carry it.
  const text = (): string => ui.getFileData(true, null, null, null, null, !options.allPages)!;
  const content = hash || `R${encodeURIComponent(Graph.compress(text()))}`;
  return `${location.origin}${location.pathname}${query.length ? '?' : ''}${query.join('&')}#${content}`;
}
