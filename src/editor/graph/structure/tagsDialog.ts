/*
 * Builds the list of tags as plain DOM elements and adds its factory to `Graph`. `refresh` makes
 * all rows anew from the tags at hand, so a row holds only what was true when it was made. Changes
 * of the model, the selection or the enabled state lead to `refresh` through `update`, but only
 * while the list can be seen. Tags without cells live in a set that belongs to one dialog.
 */
import { extend, feature } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import { Graph } from '../Graph';
import { createEye } from './visibilityRow';

export interface TagsDialog {
  div: HTMLElement;
  /**
   * Changes that come while `isVisible` returns false are skipped, so whoever shows the dialog
   * again has to call this.
   */
  refresh: () => void;
}

/** Lets the user name new tags: puts them into the list or onto the selected cells, then calls `update`. */
type AddTags = (allTags: string[], update: () => void) => void;

/** All lines begin below the title of the window; what shines around a button lies beside that. */
const EDGE = 12;
const BUTTON_PADDING = 2;

const createButton = (title: string, onClick: () => void): HTMLButtonElement => {
  const button = document.createElement('button');
  button.type = 'button';
  button.title = title;
  button.style.cssText =
    `display:flex;align-items:center;overflow:hidden;padding:${BUTTON_PADDING}px;border:0;border-radius:4px;background:none;` +
    'color:inherit;font:inherit;text-overflow:ellipsis;cursor:pointer';
  qzEvent.addListener(button, 'click', onClick);
  return button;
};

const tagsDialog = feature<Graph>()({
  /**
   * A list of the diagram's tags in which they are shown and hidden and, in an editable graph, their cells selected and
   * the selected cells tagged. It keeps itself up to date while `isVisible` says that it can be seen.
   */
  createTagsDialog(
    isVisible: () => boolean,
    inverted = false,
    addTags?: AddTags | null,
    helpButton?: Node | null,
  ): TagsDialog {
    const div = document.createElement('div');
    const list = document.createElement('div');
    const footer = addTags || helpButton ? document.createElement('div') : null;
    // The 36 pixels kept free here have to match the height of the footer, or the last rows would
    // lie beneath it.
    list.style.cssText = `position:absolute;inset:0 0 ${footer ? 36 : 0}px;overflow:auto;padding:6px ${EDGE}px`;
    if (inverted) div.style.colorScheme = 'dark';
    div.append(list);
    /** Tags that the user has named but not given to any cell yet. */
    const unused = new Set<string>();

    const createRow = (tag: string): HTMLElement => {
      // Read once for each row: the toggle passes it on as the new visibility, so a hidden tag is
      // shown and a shown one hidden. The row has to be made anew before the next click.
      const isHidden = this.hiddenTags.includes(tag);
      const toggle = (): void => {
        this.setTagVisible(tag, isHidden);
        refresh();
      };
      const toggleTitle = qzResources.get(isHidden ? 'show' : 'hideIt', [tag]);
      const row = document.createElement('div');
      row.style.cssText = 'display:flex;align-items:center;gap:6px;padding:2px 0';
      const eye = createButton(toggleTitle, toggle);
      // Moves the button out by its own padding, so that the eye itself begins at the edge: 12 - 2
      // + 2 = 12 pixels.
      eye.style.marginLeft = `${-BUTTON_PADDING}px`;
      eye.append(createEye(!isHidden, inverted));
      const name = this.isEnabled()
        ? createButton(qzResources.get('selectTagged'), () =>
            this.setSelectionCells(this.getCellsForTags([tag], null, false, true)),
          )
        : createButton(toggleTitle, toggle);
      name.style.flex = '1';
      name.textContent = tag;
      row.append(eye, name);
      if (this.isEnabled() && !this.isSelectionEmpty()) row.append(createAssignment(tag));
      return row;
    };

    /** Whether the selected cells carry the tag. */
    const createAssignment = (tag: string): HTMLElement => {
      const cells = this.getSelectionCells();
      const box = document.createElement('input');
      box.type = 'checkbox';
      box.title = qzResources.get('tagSelection');
      box.ariaLabel = `${box.title}: ${tag}`;
      box.checked = this.getCommonTagsForCells(cells).includes(tag);
      // Half-checked stands for a tag that is found among the cells but isn't common to them. A
      // click on such a box checks it, which gives the tag to all of them.
      box.indeterminate = !box.checked && this.getTagsForCells(cells).includes(tag);
      qzEvent.addListener(box, 'change', () => {
        if (box.checked) this.addTagsForCells(cells, [tag]);
        else this.removeTagsForCells(cells, [tag]);
      });
      return box;
    };

    // A tag stays in `unused` after cells have got it; the set drops the double: `a, b` with
    // unused `b, c` gives `a, b, c`.
    const getTags = (): string[] => [...new Set([...this.getAllTags(), ...unused])];

    let addButton: HTMLElement | null = null;
    const refresh = (): void => {
      const tags = getTags();
      if (addButton) addButton.style.display = this.isEnabled() ? 'flex' : 'none';
      list.replaceChildren(...tags.map(createRow));
      if (tags.length === 0) list.textContent = qzResources.get('noTags');
    };

    if (footer) {
      footer.style.cssText =
        `position:absolute;inset:auto 0 0;height:36px;display:flex;align-items:center;gap:6px;padding:0 ${EDGE}px;` +
        'box-sizing:border-box;border-top:1px solid var(--widget-line)';
      if (addTags) {
        const add = createButton(qzResources.get('addTags'), () => {
          const tags = getTags();
          // Copied before the call, since `addTags` may put new names into `tags` itself; what the
          // copy lacks is new.
          const known = new Set(tags);
          addTags(tags, () => {
            for (const tag of tags) if (!known.has(tag)) unused.add(tag);
            refresh();
          });
        });
        add.textContent = qzResources.get('addTags');
        add.style.marginLeft = `${-BUTTON_PADDING}px`;
        add.style.color = 'var(--ui-accent-text)';
        footer.append(add);
        addButton = add;
      }
      if (helpButton) footer.append(helpButton);
      div.append(footer);
    }

    const update = (): void => {
      if (isVisible()) refresh();
    };
    this.model.addListener(qzEvent.CHANGE, update);
    this.selectionModel.addListener(qzEvent.CHANGE, update);
    this.addListener('enabledChanged', update);
    // Comes after the footer is built, so that the first pass also sets the display of the add
    // button.
    refresh();
    return { div, refresh };
  },
});

type TagsDialogs = typeof tagsDialog;
declare module '../Graph' {
  interface Graph extends TagsDialogs {}
}
extend(Graph, tagsDialog);
