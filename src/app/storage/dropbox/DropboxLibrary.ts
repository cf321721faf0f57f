import { makeLibraryKind } from '../ServiceFile';
import { DropboxFile } from './DropboxFile';

/** A shape library in the folder that the editor has in a Dropbox. */
export class DropboxLibrary extends DropboxFile {}

makeLibraryKind(DropboxLibrary);
