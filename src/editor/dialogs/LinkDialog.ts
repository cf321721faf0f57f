import cross from '@tabler/icons/outline/x.svg?raw';
import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi';
import { FilenameDialog } from '../ui/FilenameDialog';
import { createIconButton } from './iconButton';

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
  private readonly linkInput: HTMLInputElement;

  constructor(editorUi: EditorUi, initialValue: string | null, buttonLabel: string, apply: ApplyLink) {
    const hint = document.createElement('p');
    hint.className = 'geDialogHint';
    hint.textContent = qzResources.get('emptyLinkHint');
    super(editorUi, initialValue, buttonLabel, link => apply(link), `${qzResources.get('editLink')}:`, null, hint);
    this.linkInput = this.container.querySelector('input')!;
    this.linkInput.type = 'url';
    this.linkInput.placeholder = 'https://www.example.com/';
    const reset = createIconButton(cross, qzResources.get('reset'), () => {
      this.linkInput.value = '';
      this.linkInput.focus();
    });
    reset.classList.add('geFieldReset');
    this.linkInput.after(reset);
  }

  override init(): void {
    this.linkInput.focus();
    this.linkInput.select();
  }
}
