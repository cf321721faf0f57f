/*
 * Hides cells by their tags and edits the tags of selected cells, both from one tool window. A
 * single HiddenTags object holds the set of hidden tags and wraps the graph's visibility test, so
 * it works from the loading of the plugin on, even before the window exists. The window draws the
 * tags as chips and redraws them when the model or the selection changes. A click on a chip
 * toggles a hidden tag or changes the selected cells, depending on whether there is a selection.
 */
import { wrap } from '../core/compose';
import { qzEvent } from '../core/util/qzEvent';
import { qzEventObject } from '../core/util/qzEventObject';
import { qzResources } from '../core/util/qzResources';
import { ToolWindow } from '../editor/dialogs/ToolWindow';
import type { Graph } from '../editor/graph';
import { readTypedTags } from '../editor/graph/structure/typedTags';
import { Editor } from '../editor/ui/Editor';
import type { EditorUi } from '../editor/ui/EditorUi';
import { extendMenu } from './shared/menus';

declare module '../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    /**
     * Unset until the action runs for the first time; after that the same window is shown and
     * hidden.
     */
    hiddenTagsWindow?: HiddenTagsWindow;
  }
}

type Lookup = Record<string, boolean>;

/** Room for the pages below the window, in pixels. */
const FREE_BOTTOM = 48;

const HIDDEN = '#6c757d';
const ASSIGNED = '#2873e1';

/**
 * The lookup has no prototype, so a tag such as "constructor" is not found by inheritance.
 */
const getLookup = (tags: string[]): Lookup =>
  Object.assign(Object.create(null), Object.fromEntries(tags.map(tag => [tag, true])));

/** True when every tag of a cell is in the lookup, whose words are in lower case. */
const matchTags = (tags: string, lookup: Lookup, count: number): boolean => {
  const own = tags.toLowerCase().split(' ');
  // With red and blue hidden (count 2), "Red" and "red blue" match, but "red green" does not,
  // because green is still visible. "red blue green" has three tags and fails on the count before
  // any lookup. A cell without tags never matches, so it stays visible.
  return tags !== '' && own.length <= count && own.every(tag => lookup[tag]);
};

/** The tags whose cells are hidden in one window. */
class HiddenTags {
  /**
   * Keys are in lower case, as matchTags needs them; has and toggle convert the tags they are
   * given.
   */
  readonly hiddenTags: Lookup = Object.create(null);
  hiddenTagCount = 0;

  constructor(private readonly graph: Graph) {
    // An arrow function, because inside the wrapper below "this" is the graph and not this object.
    const isHidden = (tags: string): boolean => matchTags(tags, this.hiddenTags, this.hiddenTagCount);
    wrap(
      graph,
      'isCellVisible',
      previous =>
        function (cell) {
          // Tags can only hide more: a cell that the earlier test rejects stays invisible whatever
          // its tags are.
          return previous.call(this, cell) && !isHidden(this.getTagsForCell(cell));
        },
    );
  }

  has(tag: string): boolean {
    return this.hiddenTags[tag.toLowerCase()] === true;
  }

  toggle(tag: string): void {
    const key = tag.toLowerCase();
    if (this.has(tag)) delete this.hiddenTags[key];
    else this.hiddenTags[key] = true;
    // Must be updated with every change of the lookup, since matchTags rejects cells by this
    // count.
    this.hiddenTagCount = Object.keys(this.hiddenTags).length;
    // The refresh waits until the running handler is done, so the click that toggles a tag is
    // answered first.
    setTimeout(() => this.graph.refresh());
  }
}

/** Hides the cells of chosen tags while nothing is selected, and tags the selected cells otherwise. */
class HiddenTagsWindow extends ToolWindow {
  private readonly graph: Graph;
  private readonly tagCloud = document.createElement('div');
  private readonly searchInput = document.createElement('input');
  private readonly filterInput = document.createElement('input');

  constructor(
    editorUi: EditorUi,
    private readonly hidden: HiddenTags,
  ) {
    super(editorUi, qzResources.get('hiddenTags'), document.body.offsetWidth - 380, 120, 300, 240);
    this.graph = editorUi.editor.graph;
    const { content, searchInput, filterInput, tagCloud } = this;
    Object.assign(content.style, { overflow: 'auto', padding: '12px' });
    for (const input of [searchInput, filterInput]) {
      input.type = 'text';
      Object.assign(input.style, { boxSizing: 'border-box', width: '100%', marginBottom: '10px' });
    }
    searchInput.placeholder = qzResources.get('typeTagsAndPressEnter');
    searchInput.addEventListener('keydown', event => {
      if (event.key !== 'Enter' || searchInput.value.trim() === '') return;
      // Adds the typed tags to all selected cells. The change of the selection's tags comes back
      // through the listeners below, which redraw the chips.
      this.graph.addTagsForCells(this.graph.getSelectionCells(), readTypedTags(searchInput.value));
      searchInput.value = '';
      qzEvent.consume(event);
    });
    filterInput.placeholder = qzResources.get('filterTags');
    filterInput.addEventListener('input', () => this.refreshUi());
    content.append(searchInput, filterInput, tagCloud);

    // Keeps the window below the top edge and, where there is room, above the pages. With an inner
    // height of 800 and a window 240 high the lowest top is 800 - 240 - 48 = 512, so y = 700
    // becomes 512. If the window is too high for the page, lowest is negative and the outer
    // maximum places it at 0.
    wrap(this.window, 'setLocation', previous => (x, y) => {
      const lowest = window.innerHeight - this.window.div.offsetHeight - FREE_BOTTOM;
      previous.call(this.window, x, Math.max(0, Math.min(y, lowest)));
    });
    // Changes are skipped while the window is hidden, which spares collecting the tags; the SHOW
    // listener catches up later.
    const refresh = (): void => {
      if (this.window.isVisible()) this.refreshUi();
    };
    this.graph.model.addListener(qzEvent.CHANGE, refresh);
    this.graph.selectionModel.addListener(qzEvent.CHANGE, refresh);
    this.window.addListener(qzEvent.SHOW, refresh);
    this.leaveKeysToCanvas();
  }

  private refreshUi(): void {
    const isEmpty = this.graph.isSelectionEmpty();
    // Only one of the inputs is visible at a time: typing new tags needs selected cells, filtering
    // belongs to the choice of hidden tags.
    this.searchInput.hidden = isEmpty;
    this.filterInput.hidden = !isEmpty;
    const tags = this.graph.getAllTags();
    if (isEmpty) {
      const hidden = getLookup(tags.filter(tag => this.hidden.has(tag)));
      this.updateSelectedTags(tags, hidden, HIDDEN, this.filterInput.value);
    } else {
      // A chip is marked only for a tag that the selected cells have in common.
      const common = getLookup(this.graph.getCommonTagsForCells(this.graph.getSelectionCells()));
      this.updateSelectedTags(tags, common, ASSIGNED);
    }
  }

  /**
   * An undefined filter means that cells are being tagged, and it also picks the heading. An empty
   * filter is still a filter: it keeps the heading for hidden tags and lets every tag through.
   */
  private updateSelectedTags(tags: string[], selected: Lookup, color: string, filter?: string): void {
    const heading = document.createElement('div');
    heading.style.marginBottom = '8px';
    heading.textContent = qzResources.get(filter === undefined ? 'changeTagsOfCells' : 'selectHiddenTags');
    const shown = tags.filter(tag => tag.startsWith(filter ?? ''));
    // The blanks between the chips are text nodes, which give the inline blocks a gap and a place
    // to wrap.
    const chips = shown.flatMap(tag => [this.createChip(tag, selected[tag] === true, color), ' ']);
    this.tagCloud.replaceChildren(heading, ...(chips.length > 0 ? chips : [qzResources.get('noTagsFound')]));
  }

  private createChip(tag: string, isSelected: boolean, color: string): HTMLElement {
    const chip = document.createElement('button');
    chip.type = 'button';
    chip.textContent = chip.title = tag;
    chip.ariaPressed = String(isSelected);
    const background = isSelected ? color : Editor.isDarkMode() ? 'transparent' : '#ffffff';
    chip.style.cssText =
      'display:inline-block;max-width:80px;margin-bottom:8px;padding:6px 8px;overflow:hidden;border:1px solid #808080;' +
      `border-radius:6px;background:${background};color:${isSelected ? '#ffffff' : 'inherit'};font:inherit;` +
      'text-overflow:ellipsis;white-space:nowrap;cursor:pointer';
    chip.addEventListener('click', () => {
      const cells = this.graph.getSelectionCells();
      if (cells.length === 0) {
        this.hidden.toggle(tag);
        // Hiding a tag changes neither the model nor the selection, so no listener would redraw
        // the chips.
        this.refreshUi();
      } else if (isSelected) this.graph.removeTagsForCells(cells, [tag]);
      else this.graph.addTagsForCells(cells, [tag]);
    });
    return chip;
  }
}

/** A cloud of the diagram's tags. */
Kestle.loadPlugin(ui => {
  const hidden = new HiddenTags(ui.editor.graph);
  const announce = (): void => ui.fireEvent(new qzEventObject('hiddenTags'));
  const action = ui.actions.addAction('hiddenTags...', () => {
    if (ui.hiddenTagsWindow) {
      const { window } = ui.hiddenTagsWindow;
      window.setVisible(!window.isVisible());
      return;
    }
    ui.hiddenTagsWindow = new HiddenTagsWindow(ui, hidden);
    const { window } = ui.hiddenTagsWindow;
    window.setVisible(true);
    window.addListener(qzEvent.SHOW, announce);
    window.addListener(qzEvent.HIDE, announce);
    // The listeners were added after the window was first shown, so this first time is announced
    // by hand.
    announce();
  });
  action.setToggleAction(true);
  action.setSelectedCallback(() => ui.hiddenTagsWindow?.window.isVisible() === true);
  extendMenu(ui, 'extras', 'hiddenTags');
});
