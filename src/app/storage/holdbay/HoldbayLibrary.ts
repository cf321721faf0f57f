import { makeLibraryKind } from '../ServiceFile';
import { HoldbayFile } from './HoldbayFile';

/** A shape library on the disk. */
export class HoldbayLibrary extends HoldbayFile {}

makeLibraryKind(HoldbayLibrary);
