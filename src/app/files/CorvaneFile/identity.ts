import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { CorvaneUser } from '../CorvaneUser';
import type { Failure, FileWindow, Success } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

const extensionOf = (title: string): string => {
  const dot = title.lastIndexOf('.');
  return dot > 0 ? title.slice(dot).toLowerCase() : '';
};

/** What a file is called and what may be done with it. The kinds of storage replace what differs. */
const identity = feature<CorvaneFile>()({
  getUi(): FileWindow {
    return this.ui;
  },

  /** The name with its extension; null for a document that was never named. */
  getTitle(): string | null {
    return null;
  },

  getId(): string {
    return '';
  },

  /** The part of the address that opens the file again; empty when nothing does. */
  getHash(): string {
    return '';
  },

  /** The storage; null for a document that is not stored. */
  getMode(): string | null {
    return null;
  },

  getFileUrl(): string | null {
    return null;
  },

  getFolderUrl(): string | null {
    return null;
  },

  getCurrentUser(): CorvaneUser | null {
    return null;
  },

  isEditable(): boolean {
    const { editor } = this.ui;
    return !editor.isChromelessView() || editor.editable;
  },

  isRenamable(): boolean {
    return false;
  },

  rename(_title: string, success?: Success, _error?: Failure): void {
    success?.();
  },

  isLocked(): boolean {
    return false;
  },

  isTrashed(): boolean {
    return false;
  },

  /** Copying, printing and exporting are not allowed. */
  isRestricted(): boolean {
    return false;
  },

  isRevisionHistorySupported(): boolean {
    return false;
  },

  hasSameExtension(title: string, other: string): boolean {
    return extensionOf(title) === extensionOf(other);
  },

  /** Announces another name, state or version, which the window then shows. */
  descriptorChanged(): void {
    this.fireEvent(new qzEventObject('descriptorChanged'));
    if (this.isCurrent()) this.ui.descriptorChanged?.();
  },

  /** Whether this is the document that the window shows. */
  isCurrent(): boolean {
    return this.ui.getCurrentFile() === this;
  },

  addToRecent(): void {},
});

type Identity = typeof identity;
declare module './CorvaneFile' {
  interface CorvaneFile extends Identity {}
}
extend(CorvaneFile, identity);
