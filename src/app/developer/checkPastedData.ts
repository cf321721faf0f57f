/*
 * Offers a dialog for the XML of a document and logs what is wrong with its structure. The text is
 * unpacked if necessary, its pages give a checksum, and each root element in it is then checked
 * for repeated ids, for a single top cell and for cells that don't lead up to that one.
 */
import { qzUtils } from '../../core/util/qzUtils';
import { TextareaDialog } from '../../editor/dialogs/TextareaDialog';
import { Graph } from '../../editor/graph';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** Whether each cell below a root leads up to it, without ids that stand for two cells. */
function checkCells(root: Element): void {
  const parents = new Map<string, string | null>();
  const duplicates: string[] = [];
  for (const element of root.children) {
    // A cell may be wrapped in another element. The id is then taken from the wrapper first, but
    // the parent from the qzCell inside.
    const cell = element.localName === 'qzCell' ? element : element.querySelector('qzCell');
    const id = element.getAttribute('id') ?? cell?.getAttribute('id');
    if (!cell || !id) continue;
    if (parents.has(id)) duplicates.push(id);
    parents.set(id, cell.getAttribute('parent'));
  }
  if (duplicates.length) console.log('Duplicates:', duplicates);
  // Only a cell without any parent attribute counts as a root. With none or several of them the
  // tree check has no starting point, so it is left out.
  const roots = [...parents].filter(([, parent]) => parent === null).map(([id]) => id);
  if (roots.length !== 1) {
    console.log(roots.length ? 'Multiple roots:' : 'No root', roots);
    return;
  }
  const isReachable = (id: string): boolean => {
    // The visited ids end the walk when parents form a circle: with a below b and b below a,
    // coming back to a stops the loop, and both count as lost.
    const seen = new Set<string>();
    let current: string | null | undefined = id;
    while (current && !seen.has(current)) {
      if (current === roots[0]) return true;
      seen.add(current);
      current = parents.get(current);
    }
    return false;
  };
  const lost = [...parents.keys()].filter(id => !isReachable(id));
  console.log(lost.length ? 'Invalid tree' : 'Checked', lost);
}

/** Checks a document that somebody has reported. The text of the open one, without its words, is there to begin with. */
export function checkPastedData(ui: EditorUi): void {
  const check = (text: string): void => {
    // Text that doesn't start with a tag is taken for compressed data.
    const xml = text.trimStart().startsWith('<') ? text : Graph.decompress(text);
    const pages = ui.getPagesForXml(xml);
    if (pages.length) console.log('Checksum: ', ui.getHashValueForPages(pages));
    else console.log('No pages found for checksum');
    for (const root of qzUtils.parseXml(xml).getElementsByTagName('root')) checkCells(root);
  };
  const open = ui.getFileText({ form: 'xml', uncompressed: true });
  const text = open ? qzUtils.getPrettyXml(ui.anonymizeNode(qzUtils.parseXml(open).documentElement)) : '';
  const dialog = TextareaDialog.create(ui, {
    title: 'Paste Data:',
    text,
    apply: value => ui.tryAndHandle(() => check(value)),
  });
  ui.openDialog(dialog.container, { width: 620, height: 460 });
  dialog.init();
}
