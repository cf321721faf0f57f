import type { App } from '../../App/App';
import { makeLibraryKind } from '../ServiceFile';
import { TrelloFile } from './TrelloFile';

/** A shape library that is attached to a card on Trello. */
export class TrelloLibrary extends TrelloFile {
  /** The sidebar and the settings know libraries by their addresses, which change here with each version. */
  setDescriptor(meta: unknown): void {
    const before = this.getHash();
    super.setDescriptor(meta);
    (this.ui as App).libraryMoved(before, this.getHash());
  }
}

makeLibraryKind(TrelloLibrary);
