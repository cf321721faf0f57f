/*
 * Draws the others' pointers and selection frames over the graph, with one record for each session
 * id. Messages change the record first and the display is then derived from it, so scrolling,
 * zooming or changing the page can redraw everything without a new message. Users come into being
 * with their first pointer or selection and stay until `remove` or `destroy`, which also take away
 * their elements, frames and timers.
 */
import { qzCellHighlight } from '../../../core/handler/qzCellHighlight';
import { qzEvent } from '../../../core/util/qzEvent';
import type { Graph } from '../../../editor/graph';
import type { EditorUi } from '../../../editor/ui/EditorUi';

/** Where somebody's pointer is, in coordinates of the diagram. */
export interface CursorRecord {
  pageId: string | null;
  x: number;
  y: number;
  /**
   * Set by the sender when it stops sharing, or here after a long time without movement.
   */
  hide?: boolean;
}

export interface SelectionRecord {
  pageId: string | null;
  /** Ids of cells. */
  added: string[];
  removed: string[];
}

interface User {
  color: string;
  /** The frames around what the user has selected, by the cells' ids; null for cells that the window doesn't show. */
  selection: Map<string, qzCellHighlight | null>;
  /**
   * The page that all ids in `selection` belong to.
   */
  selectionPage: string | null;
  cursor: HTMLElement | null;
  /**
   * Kept in diagram coordinates, since the place on screen changes with this window's scrolling
   * and zoom.
   */
  lastCursor: CursorRecord | null;
  inactiveTO: number | null;
}

/** White text is readable on all of them. */
const colors = ['#c2255c', '#1971c2', '#2f7d32', '#b35c00', '#7048c0', '#0b7285', '#a61e4d', '#5c5f66'];
const OUTLINE_WIDTH = 2;
/** From the tip of the pointer to the corner of the name. */
const NAME_OFFSET = { x: 8, y: -12 };
/** How far a name may stand out at the top. */
const TOP_MARGIN = 22;
const MAX_NAME_LENGTH = 40;
/** Milliseconds after which a pointer that doesn't move is hidden. */
const INACTIVITY = 120_000;

/**
 * The encoding is needed because the "#" of a color would otherwise start the fragment of the URL
 * and cut the image off.
 */
const arrow = (color: string): string =>
  `data:image/svg+xml,${encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" width="14" height="16">' +
      `<path d="M1 1v12.5l3.4-3.2h5.4z" fill="${color}" stroke="#fff" stroke-linejoin="round"/></svg>`,
  )}`;

/** Shows the pointers and selections of the others who have the file open. */
export class RemoteUsers {
  private readonly users = new Map<string, User>();
  private readonly graph: Graph;
  /**
   * Held in a field so that destroy can remove the very function that was added.
   */
  private readonly cursorHandler = (): void => this.updateCursors();
  private readonly pageHandler = (): void => {
    this.updateCursors();
    for (const user of this.users.values()) this.showSelection(user);
  };

  constructor(
    private readonly ui: EditorUi,
    /** Milliseconds in which a pointer moves to its next place. */
    private readonly transition: number,
  ) {
    const { editor } = ui;
    this.graph = editor.graph;
    this.graph.container?.addEventListener('scroll', this.cursorHandler);
    for (const name of [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE]) {
      this.graph.view.addListener(name, this.cursorHandler);
    }
    for (const name of ['pageSelected', 'pagesPatched']) editor.addListener(name, this.pageHandler);
    ui.addListener('showRemoteCursorsChanged', this.cursorHandler);
  }

  private getUser(sessionId: string): User {
    let user = this.users.get(sessionId);
    if (!user) {
      // The color follows from the session id alone, so a user has the same one in all windows.
      // For "ab", 97 + 98 = 195, and 195 % 8 = 3 picks the fourth color. Different users can share
      // a color.
      const number = Array.from(sessionId).reduce((sum, character) => sum + character.charCodeAt(0), 0);
      const color = colors[number % colors.length];
      user = { color, selection: new Map(), selectionPage: null, cursor: null, lastCursor: null, inactiveTO: null };
      this.users.set(sessionId, user);
    }
    return user;
  }

  moveCursor(sessionId: string, name: string, record: CursorRecord): void {
    const user = this.getUser(sessionId);
    user.cursor ??= this.createCursor(user.color);
    user.cursor.firstChild!.textContent = name.slice(0, MAX_NAME_LENGTH);
    // The first place is taken without a transition, as there is no earlier one to glide from.
    const isNew = user.lastCursor === null;
    user.lastCursor = record;
    if (user.inactiveTO !== null) window.clearTimeout(user.inactiveTO);
    user.inactiveTO = window.setTimeout(() => {
      // Marks the record and not just the element, so that the next scroll or zoom doesn't bring
      // the pointer back. The record is still the latest one, because each new message stops this
      // timer.
      record.hide = true;
      this.updateCursor(user, false);
    }, INACTIVITY);
    this.updateCursor(user, !isNew);
  }

  private createCursor(color: string): HTMLElement {
    const cursor = document.createElement('div');
    cursor.className = 'geRemoteCursor';
    cursor.style.backgroundColor = color;
    const pointer = document.createElement('img');
    pointer.alt = '';
    pointer.src = arrow(color);
    // The order matters: moveCursor writes the name into the first child, and updateCursor fades
    // the last.
    cursor.append(document.createElement('span'), pointer);
    this.graph.container!.append(cursor);
    return cursor;
  }

  private updateCursors(): void {
    for (const user of this.users.values()) this.updateCursor(user, false);
  }

  private updateCursor({ cursor, lastCursor }: User, isMoving: boolean): void {
    if (!cursor || !lastCursor) return;
    const isShown = !lastCursor.hide && this.ui.isShowRemoteCursors() && this.isCurrentPage(lastCursor.pageId);
    // Must come before the measuring below, because an element that isn't displayed has no width
    // or height.
    cursor.hidden = !isShown;
    if (!isShown) return;
    const { scale, translate } = this.graph.view;
    const container = this.graph.container!;
    const { scrollLeft, scrollTop } = container;
    const x = (translate.x + lastCursor.x) * scale + NAME_OFFSET.x;
    const y = (translate.y + lastCursor.y) * scale + NAME_OFFSET.y;
    // Keeps the name inside the visible part. With translate 10, x 200 and scale 2, the wanted
    // place is 210 * 2 + 8 = 428; in an unscrolled container 400 wide, a name 60 wide stops at
    // 340. As 340 differs from 428, the arrow disappears.
    const left = Math.max(scrollLeft, Math.min(x, scrollLeft + container.clientWidth - cursor.clientWidth));
    const bottom = scrollTop + container.clientHeight - cursor.clientHeight;
    const top = Math.max(scrollTop - TOP_MARGIN, Math.min(y, bottom));
    const pointer = cursor.lastChild as HTMLElement;
    // At the edge, the name tells only in which direction to look.
    pointer.style.opacity = left === x && top === y ? '1' : '0';
    const transition = isMoving ? `all ${this.transition}ms ease-out` : '';
    cursor.style.transition = pointer.style.transition = transition;
    cursor.style.left = `${left}px`;
    cursor.style.top = `${top}px`;
  }

  private isCurrentPage(pageId: string | null): boolean {
    // Two windows without a page both have null here and so count as being on the same one.
    return pageId === (this.ui.currentPage?.getId() ?? null);
  }

  changeSelection(sessionId: string, { pageId, added, removed }: SelectionRecord): void {
    const user = this.getUser(sessionId);
    // Selection messages hold only differences, and those of another page cannot build on the old
    // ids.
    if (pageId !== user.selectionPage) this.clearSelection(user);
    user.selectionPage = pageId;
    for (const id of removed) {
      user.selection.get(id)?.destroy();
      user.selection.delete(id);
    }
    // Null stands for a frame still to be drawn by showSelection. An id already present is left
    // alone, or the reference to its frame would be lost and the frame could no longer be removed.
    for (const id of added) if (!user.selection.has(id)) user.selection.set(id, null);
    this.showSelection(user);
  }

  /** Outlines the selected cells that the window shows. */
  private showSelection(user: User): void {
    const isShown = this.isCurrentPage(user.selectionPage);
    for (const [id, highlight] of user.selection) {
      const cell = isShown && this.graph.model.getCell(id);
      const state = cell ? this.graph.view.getState(cell) : null;
      // A frame is kept only while the view still has the same state object for its cell. If the
      // cell has a new state, the frame is drawn anew; if it has none, or another page is shown,
      // the frame goes and the id stays with null.
      if (highlight?.state && highlight.state === state) continue;
      highlight?.destroy();
      // Setting a key that exists adds no entry, so the map can be changed during the loop.
      user.selection.set(id, state ? this.outline(state, user.color) : null);
    }
  }

  private outline(state: NonNullable<qzCellHighlight['state']>, color: string): qzCellHighlight {
    const highlight = new qzCellHighlight(this.graph, color, OUTLINE_WIDTH);
    highlight.highlight(state);
    return highlight;
  }

  private clearSelection({ selection }: User): void {
    for (const highlight of selection.values()) highlight?.destroy();
    selection.clear();
  }

  remove(sessionId: string): void {
    const user = this.users.get(sessionId);
    // Unknown sessions are ignored, so P2PCollab can report the same leaver twice, once from the
    // server and once from the closing connection.
    if (!user) return;
    this.clearSelection(user);
    user.cursor?.remove();
    // Otherwise the timer would keep the removed user and its element in memory until it fires.
    if (user.inactiveTO !== null) window.clearTimeout(user.inactiveTO);
    this.users.delete(sessionId);
  }

  destroy(): void {
    for (const sessionId of [...this.users.keys()]) this.remove(sessionId);
    const { editor } = this.ui;
    this.graph.container?.removeEventListener('scroll', this.cursorHandler);
    this.graph.view.removeListener(this.cursorHandler);
    this.ui.removeListener(this.cursorHandler);
    editor?.removeListener(this.pageHandler);
  }
}
