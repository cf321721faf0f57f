/*
 * Takes the texts out of diagrams and patches while their structure stays readable. Texts of cells
 * shrink to their length in brackets, whereas names and attributes get random characters of the
 * same kind. Nodes and patches are changed in place, so a caller that still needs the original has
 * to pass a copy. In a patch, emptied parts are removed from the inside out: cells first, then the
 * update of a page, then the list of updates.
 */
import { extend, feature } from '../../core/compose';
import { qzUtils } from '../../core/util/qzUtils';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { type CellPatch, DIFF_INSERT, DIFF_UPDATE, isEmpty, type PageInsert, type PagePatch } from './patchFormat';

/** Error reports show how a document is built, and nothing of what it says. */

const textFields = ['value', 'xmlValue', 'style'];

/** Characters that say nothing by themselves. */
const ignoredAnonymizedChars = '\n\t`~!@#$%^&*()_+{}|:"<>?-=[];\'./,';

/**
 * The offset runs from 0 to count - 1, so '0' with 10 gives '0' to '9'.
 */
const random = (from: string, count: number): string =>
  String.fromCharCode(from.charCodeAt(0) + Math.round(Math.random() * (count - 1)));

function anonymizeCharacter(character: string, zeros: boolean): string {
  // Read from EditorUi at each call, so a list that is replaced there takes effect.
  if (EditorUi.ignoredAnonymizedChars.includes(character)) return character;
  if (/[0-9]/.test(character)) return zeros ? '0' : random('0', 10);
  if (character.toLowerCase() !== character) return random('A', 26);
  if (character.toUpperCase() !== character) return random('a', 26);
  // Letters without upper and lower case end here as '?', as does each half of a surrogate pair,
  // which keeps the length.
  return /\s/.test(character) ? ' ' : '?';
}

/** Replaces the texts of cells by their lengths, and drops what then holds nothing. */
function anonymizeCells(cells: CellPatch): void {
  const anonymizeFields = (cell: Record<string, unknown>): boolean => {
    for (const name of textFields) {
      // A text such as 'hello' becomes '[5]'. Null and absent fields stay as they are.
      if (cell[name] != null) cell[name] = `[${String(cell[name]).length}]`;
    }
    return !isEmpty(cell);
  };
  // The filter also rewrites the records while it tests them.
  const inserted = cells[DIFF_INSERT]?.filter(anonymizeFields);
  if (inserted?.length) cells[DIFF_INSERT] = inserted;
  else delete cells[DIFF_INSERT];
  const updated = cells[DIFF_UPDATE];
  if (!updated) return;
  for (const [id, change] of Object.entries(updated)) if (!anonymizeFields(change)) delete updated[id];
  if (isEmpty(updated)) delete cells[DIFF_UPDATE];
}

const anonymize = feature<EditorUi>()({
  /** A text of the same length with other letters and digits. */
  anonymizeString(text: string, zeros = false): string {
    let result = '';
    for (let i = 0; i < text.length; i++) result += anonymizeCharacter(text[i], zeros);
    return result;
  },

  /** Keeps the shape of a diagram: geometry, connections and flags. */
  anonymizeNode(node: Element, _zeros?: boolean): Element {
    // The found elements are a live list, so it is copied before wrappers are replaced.
    for (const cell of [...node.getElementsByTagName('qzCell')]) {
      for (const name of textFields) {
        const text = cell.getAttribute(name);
        if (text) cell.setAttribute(name, `[${text.length}]`);
      }
      const wrapper = cell.parentElement;
      // A cell directly in the root has no wrapper. Any other parent gives its id to the cell and
      // goes, along with its own attributes.
      if (!wrapper?.parentNode || wrapper.nodeName === 'root') continue;
      cell.setAttribute('id', wrapper.getAttribute('id') ?? '');
      wrapper.replaceWith(cell);
    }
    return node;
  },

  anonymizeAttributes(node: Element, zeros = false): void {
    for (const element of [node, ...node.getElementsByTagName('*')]) {
      for (const { name, value } of [...element.attributes]) {
        // The value of 'as' is kept, since it tells which field of its parent an element fills.
        if (name !== 'as') element.setAttribute(name, this.anonymizeString(value, zeros));
      }
    }
  },

  anonymizePatch(patch: PagePatch): PagePatch {
    for (const entry of patch[DIFF_INSERT] ?? []) entry.data = this.anonymizePageData(entry);
    const updates = patch[DIFF_UPDATE];
    if (!updates) return patch;
    // The entries are a copy, so deleting from updates does not disturb the loop.
    for (const [id, update] of Object.entries(updates)) {
      if (update.name != null) update.name = this.anonymizeString(update.name);
      if (update.cells) {
        anonymizeCells(update.cells);
        if (isEmpty(update.cells)) delete update.cells;
      }
      if (isEmpty(update)) delete updates[id];
    }
    if (isEmpty(updates)) delete patch[DIFF_UPDATE];
    return patch;
  },

  anonymizePageData({ data }: PageInsert): string {
    try {
      // The shallow clone keeps the attributes of the page and leaves out all that is in it.
      const page = qzUtils.parseXml(data).documentElement.cloneNode(false) as Element;
      const name = page.getAttribute('name');
      if (name !== null) page.setAttribute('name', this.anonymizeString(name));
      return qzUtils.getXml(page);
    } catch (error) {
      // Data that cannot be read is replaced by the message of the error, so one bad page does not
      // stop the rest of the patch.
      return (error as Error).message;
    }
  },
});

type Anonymize = typeof anonymize;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends Anonymize {}
  namespace EditorUi {
    let ignoredAnonymizedChars: string;
  }
}
// Importing this module is what adds the methods to EditorUi.
extend(EditorUi, anonymize);
EditorUi.ignoredAnonymizedChars = ignoredAnonymizedChars;
