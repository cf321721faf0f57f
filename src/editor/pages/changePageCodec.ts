/*
 * Carries executed page changes from one window to another as XML. Encoding writes the page's id
 * and, for an insertion, its name, stored view state and cells. Decoding finds the page by that id
 * or builds it, then sets the index so that executing the change repeats it.
 */
import { decodeTree } from '../../core/io/cellTree';
import type { qzCodec } from '../../core/io/qzCodec';
import { qzCodecRegistry } from '../../core/io/qzCodecRegistry';
import { qzObjectCodec } from '../../core/io/qzObjectCodec';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import { ChangePage } from './ChangePage';
import { DiagramPage } from './DiagramPage';

/**
 * Executed insertions and removals of pages, for other windows. An insertion carries the page with its cells. What is
 * read never changes which page the reader sees.
 */
class ChangePageCodec extends qzObjectCodec {
  constructor() {
    const template = Object.assign(Object.create(ChangePage.prototype), { previousIndex: null });
    // These fields are left out of the generic encoding: they are objects of this window or are
    // written by hand below.
    const own = ['ui', 'relatedPage', 'index', 'page', 'previousPage', 'isTakenBack', 'formerPages'];
    super(template, own, [], {}, 'ChangePage');
  }

  override cloneTemplate(): ChangePage {
    // The constructor is bypassed, as it needs a window. With page null, SelectPage.execute
    // returns at once, so the reader's view stays.
    return Object.assign(Object.create(ChangePage.prototype), { previousIndex: null, page: null, previousPage: null });
  }

  override afterEncode(enc: qzCodec, obj: ChangePage, node: Element): Element {
    const { relatedPage, previousIndex } = obj;
    node.setAttribute('relatedPage', relatedPage.getId());
    // Once executed, a removal has null here and an insertion its index. A removal needs no more
    // than the id.
    if (previousIndex === null) return node;
    enc.setAttribute(node, 'name', relatedPage.getName());
    if (relatedPage.viewState) {
      const stored = Object.entries(relatedPage.viewState).filter(
        ([key]) => !EditorUi.transientViewStateProperties.includes(key),
      );
      node.setAttribute('viewState', JSON.stringify(Object.fromEntries(stored)));
    }
    if (relatedPage.root) enc.encodeCell(relatedPage.root, node);
    return node;
  }

  override beforeDecode(dec: qzCodec, node: Element, obj: ChangePage): Element {
    const ui = dec.ui as EditorUi;
    const id = node.getAttribute('relatedPage')!;
    // The copy has neither children nor these attributes, so generic decoding can't overwrite the
    // page object with its id.
    const copy = node.cloneNode(false) as Element;
    for (const name of ['relatedPage', 'name', 'viewState']) copy.removeAttribute(name);
    obj.ui = ui;
    obj.relatedPage = ui.getPageById(id) ?? this.createPage(dec, node, id);
    return copy;
  }

  private createPage(dec: qzCodec, node: Element, id: string): DiagramPage {
    const page = new DiagramPage(node.ownerDocument.createElement('diagram'), id);
    page.setName(node.getAttribute('name'));
    const viewState = node.getAttribute('viewState');
    if (viewState) page.viewState = JSON.parse(viewState);
    page.root = decodeTree(dec, node);
    // The new element is still empty, so the page has to count as outdated to be written with its
    // cells.
    page.needsUpdate = true;
    return page;
  }

  override afterDecode(_dec: qzCodec, _node: Element, obj: ChangePage): ChangePage {
    // An insertion executed at 2 arrives with previousIndex 2, which becomes the index again; null
    // makes it a removal.
    obj.index = obj.previousIndex;
    return obj;
  }
}

qzCodecRegistry.register(new ChangePageCodec());
