import { makeLibraryKind } from '../ServiceFile';
import { DriveFile } from './DriveFile';

/** A shape library on Google Drive. */
export class DriveLibrary extends DriveFile {}

makeLibraryKind(DriveLibrary);
