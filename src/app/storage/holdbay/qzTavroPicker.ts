/*
 * Shows the directories of the disk as a list that the user can walk through, with a path above it
 * and a preview of documents. The base class drives it: showPlace takes the trail of directories
 * from the top, and the methods here supply the items, the steps of the path and the documents to
 * preview. Requests go through the client.
 */
import { qzResources } from '../../../core/util/qzResources';
import { compareItems } from '../picker/compareItems';
import { FilePicker, type PickerOptions, type Step } from '../picker/FilePicker';
import { needsBytes, readDocument } from '../picker/previewDocuments';
import { type DirectoryEntry, type DiskItem, ownDocuments } from './documents';
import type { HoldbayClient } from './HoldbayClient';

interface Directory {
  name: string;
  directoryId: string;
}

/**
 * The service marks a directory by the lack of a MIME type, so an empty type counts as one too.
 */
const readEntry = ({ Id, Name, MimeType }: DirectoryEntry): DiskItem => ({
  id: Id,
  name: Name,
  directory: !MimeType,
  mimeType: MimeType,
});

/** Lets the user choose among the documents and directories of the disk. */
export class qzTavroPicker extends FilePicker<DiskItem, Directory> {
  constructor(
    container: HTMLElement,
    private readonly client: HoldbayClient,
    options: PickerOptions<DiskItem>,
  ) {
    super(container, options);
    // Has to follow super, because the client field is set after it and loading the list needs
    // that field.
    this.showPlace([]);
  }

  protected async fetchItems(directory: Directory | null): Promise<DiskItem[]> {
    const entries = await this.client.fetchEntries(directory?.directoryId ?? null);
    // Nothing can be stored beside the user's own documents.
    const isOwnOnly = this.options.isFoldersOnly && !directory;
    // This limit holds for the top level when a directory is wanted; further down, and when
    // choosing documents, all entries stay.
    const shown = isOwnOnly ? entries.filter(({ Type }) => Type === ownDocuments) : entries;
    // The map makes a new array, so sorting in place doesn't disturb the entries.
    return shown.map(readEntry).sort(
      compareItems(
        item => item.directory,
        item => item.name,
      ),
    );
  }

  isFolder({ directory }: DiskItem): boolean {
    return directory;
  }

  protected getTitle({ name }: DiskItem): string {
    return name;
  }

  protected getPlace({ id, name }: DiskItem): Directory {
    return { name, directoryId: String(id) };
  }

  protected getSteps(): Step[] {
    const { trail } = this;
    // At the top there is no path to show, so a prompt takes its place.
    if (!trail.length) return [{ label: qzResources.get('officeSelDiag'), isParent: false }];
    const names = [qzResources.get('topFolder'), ...trail.map(({ name }) => name)];
    // The top folder shifts the names by one, so index equals the number of directories to keep.
    // With the trail "My documents", "Inner", index 0 opens the top, index 1 opens "My documents",
    // and index 2 is the present place and can't be opened.
    return names.map((label, index) => ({
      label,
      isParent: true,
      ...(index < trail.length && { open: () => void this.showPlace(trail.slice(0, index)) }),
    }));
  }

  protected async fetchDocument({ id, name, mimeType }: DiskItem): Promise<XMLDocument> {
    // The same name and type decide how the content is downloaded and how it is read, so the two
    // steps must agree.
    const content = await this.client.download(String(id), { binary: needsBytes(name, mimeType) });
    return readDocument(content, name, mimeType);
  }
}
