/*
 * Adds OneDrive's views and folders to the general file picker. A category button starts a new
 * trail with one place; the base class then calls `fetchItems`, which turns the place into an
 * address, reads the list in parts, filters and sorts it. Opening a folder passes its item through
 * `getPlace`, whose result joins the trail, so the last place decides how the next items are
 * understood. Sites and their drives are given a `folder` so that they can be entered the same
 * way.
 */
import { qzResources } from '../../../core/util/qzResources';
import { isSuccess } from '../../formats/resources/urls';
import { compareItems } from '../picker/compareItems';
import { FilePicker, type PickerOptions, type Step } from '../picker/FilePicker';
import { needsBytes, readDocument } from '../picker/previewDocuments';
import type { DriveItem } from './items';
import type { OneDriveClient } from './OneDriveClient';

type View = 'recent' | 'shared' | 'sharepoint' | 'site' | 'subsite';

interface Place {
  /** The drive of a folder, or a view. Null is the user's own drive. */
  driveId: string | null;
  folderId?: string | null;
  /**
   * Holds the id of a site in the view `site`, but the id of a drive in the view `subsite`.
   */
  siteId?: string | null;
  name?: string;
}

interface Listing {
  value: DriveItem[];
  '@odata.nextLink'?: string;
}

/**
 * Checked before each request, not within a part: with parts of 400, a third is still fetched at
 * 800, and all 1200 items are kept.
 */
const maxItems = 1000;

const diagramTypes = ['text/html', 'text/xml', 'application/xml', 'image/png'];
const diagramName = /\.(svg|html|xml|png|kestle|corvane|corvanelib|pdf)$/;
const libraryName = /\.corvanelib$/;

const categories: [label: string, view: View | null][] = [
  ['odFiles', null],
  ['odRecent', 'recent'],
  ['odShared', 'shared'],
  ['odSharepoint', 'sharepoint'],
];

const addresses: Record<View, (place: Place) => string> = {
  recent: () => '/me/drive/recent',
  shared: () => '/me/drive/sharedWithMe',
  sharepoint: () => '/sites?search=*',
  site: ({ siteId }) => `/sites/${siteId}/drives`,
  subsite: ({ siteId }) => `/drives/${siteId}/root/children`,
};

/** Folders of these views are sites or drives. */
const isSiteView = (view: string | null): boolean => view === 'sharepoint' || view === 'site';

/**
 * A folder id goes first, then a view, then the top of a drive. Drive `d` with folder `z` gives
 * `/drives/d/items/z/children`; with neither, it is the root of the user's own drive.
 */
function getAddress(place: Place): string {
  const { driveId, folderId } = place;
  if (folderId) return `${driveId ? `/drives/${driveId}` : '/me/drive'}/items/${folderId}/children`;
  if (driveId && Object.hasOwn(addresses, driveId)) return addresses[driveId as View](place);
  return `${driveId ? `/drives/${driveId}` : '/me/drive'}/root/children`;
}

const isDiagram = ({ folder, remoteItem, file, name }: DriveItem): boolean =>
  !!(folder || remoteItem?.folder) || diagramTypes.includes(file?.mimeType ?? '') || diagramName.test(name);

const compare = compareItems<DriveItem>(
  ({ folder }) => !!folder,
  ({ name }) => name ?? '',
);

/** Lets the user choose among the own files, recent and shared ones, and those of SharePoint sites. */
export class qzODPicker extends FilePicker<DriveItem, Place> {
  private readonly buttons: HTMLButtonElement[] = [];

  constructor(
    container: HTMLElement,
    private readonly client: OneDriveClient,
    options: PickerOptions<DriveItem>,
  ) {
    super(container, options);
    const bar = document.createElement('div');
    bar.className = 'geFileCategories';
    for (const [label, view] of categories) {
      const button = document.createElement('button');
      button.type = 'button';
      button.textContent = qzResources.get(label);
      button.addEventListener('click', () => this.showCategory(button, view));
      this.buttons.push(button);
    }
    bar.append(...this.buttons);
    container.prepend(bar);
    // Comes last, since it needs the finished buttons and the list that the base class has built.
    // The first button belongs to the user's own drive.
    this.showCategory(this.buttons[0], null);
  }

  private showCategory(button: HTMLButtonElement, view: View | null): void {
    // The base class ignores a new place while it is listing, so without this check the pressed
    // button and the list could disagree.
    if (this.isListing) return;
    this.select(null);
    for (const other of this.buttons) other.ariaPressed = String(other === button);
    this.showPlace([{ driveId: view }]);
  }

  /** The view that is shown, or the drive. */
  private get view(): string | null {
    return this.trail.at(-1)?.driveId ?? null;
  }

  protected async fetchItems(place: Place): Promise<DriveItem[]> {
    const { driveId } = place;
    const isFiltered = !this.options.isEveryFile && !isSiteView(driveId);
    const items: DriveItem[] = [];
    let next: string | undefined = getAddress(place);
    for (let isFirst = true; next && items.length < maxItems; isFirst = false) {
      // Only the first address is a path that needs the base in front; the link to the next part
      // is already complete.
      const listing: Listing = await this.client.fetch(isFirst ? this.client.settings.baseUrl + next : next);
      items.push(...(isFiltered ? listing.value.filter(isDiagram) : listing.value));
      next = listing['@odata.nextLink'];
    }
    // Sorting precedes the adding of `folder` below.
    items.sort(compare);
    if (driveId === 'sharepoint') return items.filter(item => this.isSite(item)).map(item => ({ ...item, folder: {} }));
    return driveId === 'site' ? items.map(item => ({ ...item, folder: { isRoot: true } })) : items;
  }

  /** The search finds the personal drives of organisations too. */
  private isSite({ webUrl }: DriveItem): boolean {
    const { businessDomain } = this.client.settings;
    // With the domain `x.org`, an address with `x.org/sites/s` stays and one with
    // `x.org/personal/a` is dropped. Items without an address, or on another host, stay.
    return !webUrl?.includes(`${businessDomain}/`) || webUrl.includes(`${businessDomain}/sites/`);
  }

  isFolder(item: DriveItem): boolean {
    return !!(item.folder ?? item.remoteItem?.folder);
  }

  protected getTitle({ displayName, name }: DriveItem): string {
    return displayName || name;
  }

  protected getHint(item: DriveItem): string {
    return item.description || this.getTitle(item);
  }

  protected getPlace(item: DriveItem): Place {
    if (this.view === 'sharepoint') return { driveId: 'site', siteId: item.id, name: item.displayName };
    if (this.view === 'site') return { driveId: 'subsite', siteId: item.id, name: item.name };
    // An entry for something in another drive is followed to its target, whose ids lead to the
    // real folder.
    const { id, parentReference, name } = item.remoteItem ?? item;
    // The name of a view is no drive id, so it must not be passed on: in `recent`, an item that
    // tells no drive is looked for in the user's own.
    const drive = this.view && Object.hasOwn(addresses, this.view) ? null : this.view;
    return { driveId: parentReference?.driveId ?? drive, folderId: id, name: name || item.name };
  }

  protected getSteps(): Step[] {
    const { trail, options } = this;
    const start = qzResources.get(options.isFoldersOnly ? 'selectFolder' : 'officeSelDiag');
    return trail.map((place, index) => {
      const label = place.name ?? qzResources.get('topFolder');
      // Going back cuts the trail after the chosen step: index 0 of three places leaves the first
      // one.
      if (index < trail.length - 1)
        return { label, open: () => this.showPlace(trail.slice(0, index + 1)), isParent: true };
      return { label: trail.length === 1 ? start : label, isParent: false };
    });
  }

  protected hasPreview({ name }: DriveItem): boolean {
    return !libraryName.test(name);
  }

  protected async fetchDocument(entry: DriveItem): Promise<XMLDocument> {
    const { client } = this;
    const item = entry.remoteItem ?? entry;
    const { id, name, file, parentReference } = item;
    let url = item['@microsoft.graph.downloadUrl'];
    // A list entry may lack the download address, so the whole item is fetched for it. Without a
    // drive id this is skipped, and the error below makes the preview show its note instead.
    if (!url && parentReference?.driveId) {
      const whole = await client.fetch<DriveItem>(client.getItemURL(`${parentReference.driveId}/${id}`));
      url = whole['@microsoft.graph.downloadUrl'];
    }
    if (!url) throw new Error('No content');
    const answer = await client.request(url, { binary: needsBytes(name, file?.mimeType) });
    if (!isSuccess(answer)) throw answer;
    return readDocument(answer.getText(), name, file?.mimeType);
  }
}
