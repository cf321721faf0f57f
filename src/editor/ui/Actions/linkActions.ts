/*
 * Registers the commands that insert, edit and follow links. Ctrl+K picks its path by what the
 * user is doing: in edited text it works on the link at the selection, otherwise it hands over to
 * the command for a new cell or for the selected one. Answers come back through callbacks of the
 * link dialog, so whatever the callback needs, such as the former link or the text selection, is
 * captured before the dialog opens.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import type { LinkedDocument } from '../../dialogs/LinkDialog';
import type { Graph } from '../../graph';
import { findFreePlace } from '../../sidebar/insertion/freePlace';
import { toStyleAddress } from '../toStyleAddress';
import { canAdd, hasCells, hasOneCell, isEnabled } from './conditions';
import { defineActions } from './defineActions';

const LINK_STYLE = 'fontColor=#0000EE;fontStyle=4;rounded=1;overflow=hidden;';
/**
 * Ends in an open image key, so the icon's address has to follow directly.
 */
const ICON_STYLE = 'shape=label;imageWidth=16;imageHeight=16;spacingLeft=26;align=left;image=';
const LONGEST_TITLE = 30;

/** The name of a picked document, or its kind when it has none. */
function getDocumentTitle({ name, type }: LinkedDocument): string {
  const title = name || type || '';
  // A title of 35 characters is cut to 30 and gets three dots, so it comes out 33 long. An empty
  // title passes through both steps unchanged.
  const short = title.length > LONGEST_TITLE ? `${title.slice(0, LONGEST_TITLE)}...` : title;
  return short.charAt(0).toUpperCase() + short.slice(1);
}

/** The link that the selection of the edited text stands in, or that stands in it with the same text. */
function findEditedLink(graph: Graph): HTMLAnchorElement | null {
  const element = graph.getSelectedEditingElement();
  const around = graph.getParentByName(element, 'A', graph.cellEditor.textarea);
  // An enclosing link wins. Without a selected element there is nothing to search, and null is
  // returned.
  if (around || !element) return around as HTMLAnchorElement | null;
  // A link inside counts only if it holds the whole text of the element; one that covers a part of
  // it is not taken for the edited link.
  return [...element.getElementsByTagName('a')].find(link => link.textContent === element.textContent) ?? null;
}

defineActions(({ ui, graph, actions }) => {
  const insertCell = (link: string, docs?: LinkedDocument[] | null, linkTarget?: string | null): void => {
    // The first picked document provides title and icon; without one, the title is made from the
    // address.
    const title = docs?.[0] ? getDocumentTitle(docs[0]) : ui.getLinkTitle(link);
    const icon = docs?.[0]?.iconUrl;
    const style = LINK_STYLE + (icon ? `${ICON_STYLE}${toStyleAddress(icon)};` : 'spacing=10;');
    const { x, y } = findFreePlace(graph, new qzRectangle(0, 0, 100, 40));
    const cell: qzCell = graph.createVertex(null, null, title, x, y, 100, 40, style);
    // Link, target and size are set on the cell before it joins the graph, and the event goes out
    // within the same transaction, so that what its listeners change belongs to the insertion.
    transaction(graph.model, () => {
      graph.setAttributeForCell(cell, 'linkTarget', linkTarget);
      graph.setLinkForCell(cell, link);
      graph.cellSizeUpdated(cell, true);
      const added = graph.addCell(cell);
      graph.fireEvent(new qzEventObject('cellsInserted', 'cells', [added]));
    });
    graph.selectAndShow([cell]);
  };

  return {
    /** They lie beside the selected shape, where Tab would lead to the next one. */
    goToLinks: {
      keys: 'Alt+Shift+K',
      isAvailable: ({ hasSelection }) => hasSelection,
      // Focuses the first link shown; without one, nothing happens.
      run: () => graph.container?.querySelector<HTMLElement>('.geLinkHint a')?.focus(),
    },
    'editLink...': {
      keys: 'Alt+Shift+L',
      isAvailable: hasOneCell,
      needs: hasCells,
      change: ([cell]) => {
        // Both former values are read before the dialog opens and serve as the baseline for what
        // the user changed. A missing link becomes '', so leaving the field empty isn't a change.
        const formerLink = graph.getLinkForCell(cell) ?? '';
        const formerTarget = graph.getLinkTargetForCell(cell);
        ui.showLinkDialog(
          formerLink,
          qzResources.get('ok'),
          (link, _docs, linkTarget) =>
            transaction(graph.model, () => {
              // An address that was cleared, or holds only spaces, trims to '' and is stored as
              // null, which removes the link.
              const address = link.trim();
              // Others may have changed meanwhile what the user leaves as it was.
              if (address !== formerLink) graph.setLinkForCell(cell, address || null);
              if (linkTarget !== formerTarget) graph.setAttributeForCell(cell, 'linkTarget', linkTarget);
            }),
          true,
          formerTarget,
        );
      },
    },

    'insertLink...': {
      isAvailable: canAdd,
      run: () =>
        ui.showLinkDialog(
          '',
          qzResources.get('ok'),
          (link, docs, linkTarget) => {
            const address = link.trim();
            if (address) insertCell(address, docs, linkTarget);
          },
          true,
        ),
    },

    /** The link of whatever the user works on: the edited text, the selected cell, or a new cell. */
    'link...': {
      keys: 'Ctrl+K',
      isAvailable: isEnabled,
      run: () => {
        const { cellEditor } = graph;
        if (!cellEditor.isContentEditing()) {
          actions.get(graph.isSelectionEmpty() ? 'insertLink' : 'editLink')?.funct();
          return;
        }
        const link = findEditedLink(graph);
        // The whole link is selected before the selection is saved, so the new address covers all
        // of it even if only the caret stood in it.
        if (link) graph.selectNode(link);
        const selection = cellEditor.saveSelection();
        ui.showLinkDialog(link?.getAttribute('href') ?? '', qzResources.get('ok'), value => {
          // The focus goes back to the text before its selection is restored. An empty answer then
          // leaves the text as it was.
          cellEditor.textarea?.focus();
          cellEditor.restoreSelection(selection);
          if (!value) return;
          graph.insertLink(value);
          // The user types on behind the link.
          window.getSelection()?.collapseToEnd();
        });
      },
    },
  };
});
