import type { App } from '../../App/App';
import type { CorvaneFile } from '../../files/CorvaneFile';
import type { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure } from '../../files/fileTypes';
import { MODE_TRELLO } from '../../files/modes';
import { ServiceFile, type WriteOptions, type Written } from '../ServiceFile';
import type { TrelloClient } from './TrelloClient';

/** What the service tells of an attachment. */
export interface TrelloAttachment {
  id: string;
  name: string;
  /** The ids of the card and of the attachment. */
  compoundId: string;
  bytes?: number;
}

/** A document that is attached to a card on Trello. Each version is an attachment of its own, with its own id. */
export class TrelloFile extends ServiceFile<TrelloAttachment> {
  get meta(): TrelloAttachment {
    return this.desc;
  }

  get client(): TrelloClient {
    return (this.ui as App).trello;
  }

  getMode(): string {
    return MODE_TRELLO;
  }

  getId(): string {
    return this.meta.compoundId;
  }

  getHash(): string {
    return `T${encodeURIComponent(this.getId())}`;
  }

  getCardId(): string {
    return this.client.split(this.getId())[0];
  }

  getSize(): number {
    return this.meta.bytes ?? super.getSize();
  }

  getFileUrl(): string {
    return `${this.client.settings.webUrl}/c/${this.getCardId()}`;
  }

  getCurrentUser(): CorvaneUser | null {
    return this.client.user;
  }

  write(_options: WriteOptions, success: Written<TrelloAttachment>, error: (cause?: any) => void): void {
    const finish = (meta: TrelloAttachment): void => {
      success(meta);
      this.descriptorChanged();
    };
    this.client.saveFile(this, finish, error);
  }

  insertCopy(title: string, success: (file: CorvaneFile) => void, error: Failure): void {
    this.client.insertFile(title, this.getData(), success, error, this.isLibrary(), this.getCardId());
  }

  renameStored(title: string, success: (meta: TrelloAttachment) => void, error: Failure): void {
    this.client.saveFile(this, success, error, title);
  }
}
