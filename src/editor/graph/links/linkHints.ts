import pencil from '@tabler/icons/outline/pencil.svg?raw';
import trash from '@tabler/icons/outline/trash.svg?raw';
import { extend, feature, wrap } from '../../../core/compose';
import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { drawingSettings } from '../drawingSettings';
import { Graph } from '../Graph';

/** The rotation handle stands off this far above and beside a vertex: turned, it may be below. */
const HANDLE_ROOM = 22;
/** Below the arrow that connects the vertex. */
const ARROW_ROOM = 34;

interface LinkOwner {
  state: qzCellState;
  linkHint?: HTMLElement | null;
  updateLinkHint(link: string | null, links: Element[]): void;
}

declare module '../../../core/handler/qzVertexHandler/qzVertexHandler' {
  interface qzVertexHandler extends LinkOwner {}
}
declare module '../../../core/handler/qzEdgeHandler/qzEdgeHandler' {
  interface qzEdgeHandler extends LinkOwner {}
}

const linksOfStates = feature<Graph>()({
  /** The links in the label of a cell. */
  getLinksForState(state: qzCellState): Element[] {
    return [...(state.text?.node?.querySelectorAll('a[href]') ?? [])];
  },
});

type LinksOfStates = typeof linksOfStates;
declare module '../Graph' {
  interface Graph extends LinksOfStates {
    /** Set by the window: a dialog for the link of the selected cell. */
    editLink?: (() => void) | null;
  }
}
extend(Graph, linksOfStates);

const createButton = (icon: string, key: string, run: () => void): HTMLElement => {
  const button = document.createElement('button');
  button.type = 'button';
  button.innerHTML = icon;
  button.title = qzResources.get(key);
  button.addEventListener('click', run);
  return button;
};

const createRow = (...content: HTMLElement[]): HTMLElement => {
  const row = document.createElement('div');
  row.append(...content);
  return row;
};

/** The link of the cell itself, which can be changed here. */
const createOwnRow = (graph: Graph, cell: qzCell, link: string): HTMLElement => {
  const buttons: HTMLElement[] = [];
  if (graph.isEnabled() && graph.isCellEditable(cell)) {
    if (graph.editLink) buttons.push(createButton(pencil, 'changeLinkTip', () => graph.editLink?.()));
    buttons.push(createButton(trash, 'removeLinkTip', () => graph.setLinkForCell(cell, null)));
  }
  return createRow(graph.createLinkForHint(link, null, cell), ...buttons);
};

/** The next key is meant for the cell whose link was followed, removed or changed. */
const focusCanvas = (hint: HTMLElement): void => hint.parentElement?.focus({ preventScroll: true });

function removeLinkHint({ linkHint }: LinkOwner): void {
  if (linkHint?.contains(document.activeElement)) focusCanvas(linkHint);
  linkHint?.remove();
}

/**
 * Keys go through the links and press them there. Tab leads on from the last one as from the cell, and all others are
 * for that.
 */
function handleHintKey(event: KeyboardEvent): void {
  const { key, shiftKey, target } = event;
  const hint = event.currentTarget as HTMLElement;
  const last = [...hint.querySelectorAll('a, button')].at(shiftKey ? 0 : -1);
  if (key === 'Escape') focusCanvas(hint);
  if (['Enter', ' ', 'Escape'].includes(key) || (key === 'Tab' && target !== last)) event.stopPropagation();
}

/** Shows the links of a selected cell, so that they can be followed while a click on the cell means the cell. */
function updateLinkHint(this: LinkOwner, link: string | null, links: Element[]): void {
  const { cell, view } = this.state;
  const graph = view.graph as Graph;
  removeLinkHint(this);
  this.linkHint = null;
  if (!link && links.length === 0) return;
  const hint = document.createElement('div');
  hint.className = 'geLinkHint';
  if (link) hint.append(createOwnRow(graph, cell, link));
  for (const element of links) {
    const href = element.getAttribute('href');
    hint.append(createRow(graph.createLinkForHint(href, element.textContent, cell)));
  }
  // Presses belong to the links, not to the diagram below
  for (const name of ['pointerdown', 'pointermove', 'pointerup', 'dblclick']) {
    hint.addEventListener(name, event => event.stopPropagation());
  }
  hint.addEventListener('keydown', handleHintKey);
  graph.container?.append(hint);
  this.linkHint = hint;
}

const placeHint = (hint: HTMLElement, centre: number, top: number): void => {
  hint.style.left = `${Math.round(Math.max(0, centre - hint.offsetWidth / 2))}px`;
  hint.style.top = `${Math.round(top)}px`;
};

const placeBelowVertex = (handler: qzVertexHandler, hint: HTMLElement): void => {
  const { state } = handler;
  const rotation = qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);
  const centre = state.getCenterX();
  // Together with the rotation handle, which may have been turned to the bottom
  const whole = new qzRectangle(state.x, state.y - HANDLE_ROOM, state.width + HANDLE_ROOM, state.height + HANDLE_ROOM);
  const middle = { x: centre, y: state.getCenterY() };
  const box = rotation ? qzUtils.getBoundingBox(whole, rotation, middle) : null;
  const label = state.labelBox;
  const bottom = Math.max((box ?? state).y + (box ?? state).height, label ? label.y + label.height : 0);
  placeHint(hint, centre, bottom + handler.getHandlePadding().y + ARROW_ROOM);
};

const placeBelowEdge = ({ state }: qzEdgeHandler, hint: HTMLElement): void => {
  const bounds = qzRectangle.fromRectangle(state);
  bounds.add(state.labelBox);
  placeHint(hint, bounds.getCenterX(), bounds.y + bounds.height + drawingSettings.hintOffset);
};

for (const handlerClass of [qzVertexHandler, qzEdgeHandler]) {
  const prototype = handlerClass.prototype as qzVertexHandler;
  prototype.updateLinkHint = updateLinkHint;

  wrap(
    prototype,
    'refresh',
    previous =>
      function () {
        previous.call(this);
        const { graph, state } = this;
        if (!(graph instanceof Graph)) return;
        // To find links, labels are searched
        if (graph.getSelectionCount() !== 1) this.updateLinkHint(null, []);
        else this.updateLinkHint(graph.getLinkForCell(state.cell), graph.getLinksForState(state));
      },
  );

  wrap(
    prototype,
    'redrawHandles',
    previous =>
      function () {
        previous.call(this);
        const { linkHint } = this;
        if (!linkHint) return;
        // A gesture has a hint of its own there
        const isShown = this.index === null && this.handlesVisible;
        linkHint.style.visibility = isShown ? '' : 'hidden';
        if (!isShown) return;
        if (this instanceof qzVertexHandler) placeBelowVertex(this, linkHint);
        else placeBelowEdge(this as unknown as qzEdgeHandler, linkHint);
      },
  );

  wrap(
    prototype,
    'setHandlesVisible',
    previous =>
      function (visible) {
        previous.call(this, visible);
        if (this.linkHint) this.linkHint.style.visibility = visible ? '' : 'hidden';
      },
  );

  wrap(
    prototype,
    'destroy',
    previous =>
      function () {
        previous.call(this);
        removeLinkHint(this);
        this.linkHint = null;
      },
  );
}
