import { makeLibraryKind } from '../ServiceFile';
import { OneDriveFile } from './OneDriveFile';

/** A shape library on OneDrive. */
export class OneDriveLibrary extends OneDriveFile {}

makeLibraryKind(OneDriveLibrary);
