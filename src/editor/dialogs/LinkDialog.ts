import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi';
import { FilenameDialog } from '../ui/FilenameDialog';

/** What `apply` gets: the address, documents that were picked from a storage, and in which window the link opens. */
export type ApplyLink = (link: string, docs?: LinkedDocument[] | null, linkTarget?: string | null) => void;

/** A document that was picked instead of typing its address. */
export interface LinkedDocument {
  name?: string;
  type?: string;
  iconUrl?: string;
}

/** Asks for the address of a link; an empty one removes it. */
export class LinkDialog extends FilenameDialog {
  constructor(editorUi: EditorUi, initialValue: string | null, buttonLabel: string, apply: ApplyLink) {
    const hint = document.createElement('p');
    hint.className = 'geDialogHint';
    hint.textContent = qzResources.get('emptyLinkHint');
    super(editorUi, initialValue, buttonLabel, link => apply(link), qzResources.get('editLink'), null, hint);
    const input = this.container.querySelector('input')!;
    input.type = 'url';
    input.placeholder = 'https://';
  }
}
