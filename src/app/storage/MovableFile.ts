/*
 * Moves a document to another folder through the subclass's `moveStored`, whose new descriptor
 * replaces the old one before `descriptorChanged` and `success` run.
 */
import type { Failure, Success } from '../files/fileTypes';
import { ServiceFile } from './ServiceFile';

/** A document that can be put into another folder of its storage. */
export abstract class MovableFile<D extends Record<string, any>> extends ServiceFile<D> {
  abstract getParentId(): string;

  abstract moveStored(folderId: string, success: (descriptor: D) => void, error: Failure): void;

  move(folderId: string, success?: Success, error?: Failure): void {
    // A file already in that folder succeeds at once: nothing is sent, and `success` gets no
    // descriptor.
    if (folderId === this.getParentId()) {
      success?.();
      return;
    }
    const finish = (descriptor: D): void => {
      this.setDescriptor(descriptor);
      this.descriptorChanged();
      success?.(descriptor);
    };
    this.moveStored(folderId, finish, error ?? null);
  }
}
