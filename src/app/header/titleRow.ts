import up from '@tabler/icons/outline/chevron-up.svg?raw';
import unstored from '@tabler/icons/outline/file.svg?raw';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi';
import { App } from '../App/App';
import { createIcon } from '../dialogs/elements';
import type { CorvaneClient } from '../storage/CorvaneClient';
import { getService } from '../storage/services';
import { createHeaderButton } from './panel';

/** The header's height with the row; without it, the header is as high as the menus. */
const FULL_HEIGHT = 70;

const titleRow = feature<App>()({
  createTitleRow(): void {
    const row = document.createElement('div');
    row.className = 'geTitleRow';
    this.appIcon = createHeaderButton('geButton geAppIcon');
    this.appIcon.addEventListener('click', event => this.appIconClicked(event));
    this.fname = createHeaderButton('geFileName');
    this.fname.addEventListener('click', () => this.actions.get('rename')?.funct());
    this.headerButtons = document.createElement('div');
    this.headerButtons.className = 'geHeaderButtons';
    row.append(this.appIcon, this.fname, this.headerButtons);
    this.menubarContainer.prepend(row);
    this.titleRow = row;
    this.toggleElement = createHeaderButton('geButton geHeaderToggle', up);
    this.toggleElement.addEventListener('click', () => this.toggleCompactMode());
    this.menubar!.container.append(this.toggleElement);
    const update = (): void => {
      this.updateTitleRow();
      this.updateUserElement();
    };
    this.addListener('fileDescriptorChanged', update);
    this.editor.addListener('fileLoaded', update);
    this.addListener('currentThemeChanged', () => this.updateUserElement());
    this.addListener('clientLoaded', (_sender, event) => this.followClient(event.getProperty('client')));
    this.showCompactMode(false);
    this.updateTitleRow();
  },

  /** Whoever signs in to a storage is shown. `client` is null where a storage could not be reached. */
  followClient(client: CorvaneClient | null): void {
    client?.addListener('userChanged', () => this.updateUserElement());
    this.updateUserElement();
    if (client && client === this.holdBay) this.updateAppsElement();
  },

  /** Names the document and its place. */
  updateTitleRow(): void {
    const { appIcon, fname } = this;
    if (!appIcon || !fname) return;
    const file = this.getCurrentFile();
    const service = getService(file?.getMode());
    const hasAddress = !!file?.getFileUrl();
    appIcon.replaceChildren(createIcon(service?.logo ?? unstored));
    appIcon.disabled = !hasAddress;
    appIcon.title = hasAddress ? qzResources.get('openIt', [this.getTitleForService(file!.getMode()!)]) : '';
    appIcon.ariaLabel = appIcon.title;
    appIcon.ariaHidden = String(!hasAddress);
    fname.textContent = file ? file.getTitle() || this.defaultFilename : '';
    fname.title = file?.isRenamable() ? qzResources.get('rename') : '';
    fname.disabled = !file?.isRenamable();
  },

  /** Opens the document where it is kept or, with the Alt key, the folder around it. */
  appIconClicked(event: MouseEvent): void {
    const file = this.getCurrentFile();
    const address = (event.altKey && file?.getFolderUrl()) || file?.getFileUrl();
    if (address) this.openLink(address);
    event.preventDefault();
  },

  /** Themes without menubar have room for the buttons in their own bars. */
  placeHeaderButtons(): void {
    const home = this.buttonContainer ?? this.titleRow;
    if (this.headerButtons && home && this.headerButtons.parentElement !== home) home.append(this.headerButtons);
  },

  /** Shows the row with the name of the document, or only the menus; without an argument, the other of the two. */
  toggleCompactMode(visible?: boolean): void {
    if (!this.titleRow) return;
    this.showCompactMode(!(visible ?? this.compactMode));
    this.refresh();
  },

  showCompactMode(isCompact: boolean): void {
    this.compactMode = isCompact;
    this.titleRow!.hidden = isCompact;
    this.menubarHeight = isCompact ? EditorUi.prototype.menubarHeight : FULL_HEIGHT;
    const button = this.toggleElement!;
    button.title = button.ariaLabel = qzResources.get(isCompact ? 'showTitleRow' : 'hideTitleRow');
    button.ariaExpanded = String(!isCompact);
  },
});

type TitleRow = typeof titleRow;
declare module '../App/App' {
  interface App extends TitleRow {
    /** The document is not named above the menus. */
    compactMode: boolean;
    /** Pages in a browser name their document above the menus. Null in windows that have a title of their own. */
    titleRow: HTMLElement | null;
    appIcon: HTMLButtonElement | null;
    fname: HTMLButtonElement | null;
    toggleElement: HTMLButtonElement | null;
    /** Holds buttons for what belongs to the user and not to the document. */
    headerButtons: HTMLElement | null;
  }
}
extend(App, titleRow);
Object.assign(App.prototype, {
  compactMode: true,
  titleRow: null,
  appIcon: null,
  fname: null,
  toggleElement: null,
  headerButtons: null,
});
