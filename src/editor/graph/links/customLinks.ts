import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import { Graph } from '../Graph';
import { parseLabel } from '../labels/labelContents';
import type { CustomAction } from './customActions';
import { ACTION_LINK } from './linkKinds';

interface ActionLink {
  title?: string;
  actions?: CustomAction[];
}

/** The lists of ids in what an action is about. */
const idLists = ['cells', 'excludeCells'];

const isObject = (value: unknown): value is Record<string, any> => typeof value === 'object' && value !== null;

const isActionLink = (href: string | null): href is string => href?.startsWith(ACTION_LINK) ?? false;

/** Null for a link that holds no readable actions. Elements of the page give their links percent-encoded. */
const parseActionLink = (href: string): ActionLink | null => {
  const text = href.slice(ACTION_LINK.length);
  for (const read of [() => text, () => decodeURIComponent(text)]) {
    try {
      const link = JSON.parse(read());
      if (isObject(link)) return link;
    } catch {
      // The link isn't written in this form.
    }
  }
  return null;
};

/** Links that are followed inside the editor: to pages of the diagram, and those that run actions on its cells. */
const customLinks = feature<Graph>()({
  isCustomLink(href: string | null | undefined): boolean {
    return href?.startsWith('data:') ?? false;
  },

  getCustomLinkTitle(href: string): string {
    const title = isActionLink(href) ? parseActionLink(href)?.title : null;
    return title ? String(title) : qzResources.get('action', null, 'Action');
  },

  /** Follows a custom link and tells whether that worked. Windows replace this to show what went wrong. */
  customLinkClicked(href: string, associatedCell?: qzCell | null): boolean {
    try {
      this.handleCustomLink(href, associatedCell);
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  },

  /** Throws for a damaged link. Links to pages are up to the window, which knows the pages. */
  handleCustomLink(href: string, _associatedCell?: qzCell | null): void {
    if (!isActionLink(href)) return;
    const link = parseActionLink(href);
    if (!link) throw new Error(qzResources.get('damagedLink'));
    if (Array.isArray(link.actions)) this.executeCustomActions(link.actions);
  },

  /** Copies of cells act on each other as their originals do. `mapping` has the new ids by the old ones. */
  updateCustomLinks(mapping: Record<string, string>, cells: qzCell[]): void {
    transaction(this.model, () => {
      for (const cell of cells) {
        for (const descendant of this.model.getDescendants(cell)) this.doUpdateCustomLinksForCell(mapping, descendant);
      }
    });
  },

  /** The same for copies that were added, with all copies by the identities of their originals. */
  updateLinksOfCopies(originals: qzCell[], copies: Record<string, qzCell>, added: qzCell[]): void {
    const hasActions = (cell: qzCell): boolean =>
      isActionLink(this.getLinkForCell(cell)) || this.convertValueToString(cell).includes(ACTION_LINK);
    // Hardly any cell has some, and to find the ids of thousands takes long
    if (!added.some(cell => this.model.getDescendants(cell).some(hasActions))) return;
    this.updateCustomLinks(this.createCellMapping(copies, this.createCellLookup(originals)), added);
  },

  doUpdateCustomLinksForCell(mapping: Record<string, string>, cell: qzCell): void {
    const link = this.getLinkForCell(cell);
    if (isActionLink(link)) {
      const updated = this.updateCustomLink(mapping, link);
      if (updated !== link) this.setLinkForCell(cell, updated);
    }
    const label = this.convertValueToString(cell);
    if (!label.includes(ACTION_LINK) || !this.isMarkupLabel(cell)) return;
    const content = parseLabel(label);
    const elements = [...content.querySelectorAll('a')].filter(element => isActionLink(element.getAttribute('href')));
    for (const element of elements) {
      element.setAttribute('href', this.updateCustomLink(mapping, element.getAttribute('href')!));
    }
    if (elements.length > 0) this.labelChanged(cell, content.innerHTML);
  },

  /** The link with new ids; a damaged one stays as it is. */
  updateCustomLink(mapping: Record<string, string>, href: string): string {
    const link = parseActionLink(href);
    if (!Array.isArray(link?.actions)) return href;
    this.updateCustomLinkActions(mapping, link.actions);
    return ACTION_LINK + JSON.stringify(link);
  },

  updateCustomLinkActions(mapping: Record<string, string>, actions: CustomAction[]): void {
    for (const action of actions.filter(isObject)) {
      for (const selector of Object.values(action).filter(isObject)) {
        for (const name of idLists) this.updateCustomLinkAction(mapping, selector, name);
      }
    }
  },

  /** Puts new ids into a list of ids. Cells that were not copied along stay; an empty id drops its cell. */
  updateCustomLinkAction(mapping: Record<string, string>, action: Record<string, any>, name: string): void {
    const ids = action[name];
    if (!Array.isArray(ids)) return;
    action[name] = ids.map(id => (id !== '*' && Object.hasOwn(mapping, id) ? mapping[id] : id)).filter(id => id !== '');
  },
});

type CustomLinks = typeof customLinks;
declare module '../Graph' {
  interface Graph extends CustomLinks {}
}
extend(Graph, customLinks);
