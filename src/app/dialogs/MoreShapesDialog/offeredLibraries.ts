import { qzResources } from '../../../core/util/qzResources';
import { getTitle, paletteFamilies } from '../../../editor/sidebar/families';
import { getLibraryNames } from '../../../editor/sidebar/libraryFilter';
import type { LibraryGroup } from '../../../editor/sidebar/paletteTypes';
import type { Sidebar } from '../../../editor/sidebar/Sidebar';
import { scratchpadTitle } from '../../storage/localDocuments';

/** A library that users can show and hide, by its id in the configuration of the sidebar. */
export interface OfferedLibrary {
  id: string;
  title: string;
  /** What else it can be found by. */
  names?: string;
}

export interface LibrarySection {
  title: string;
  libraries: OfferedLibrary[];
}

const groups: Record<LibraryGroup, string> = {
  standard: 'standardShapes',
  software: 'softwareShapes',
  networking: 'networkingShapes',
  cloud: 'cloudShapes',
  engineering: 'engineeringShapes',
  business: 'businessShapes',
  other: 'otherShapes',
};

/** All libraries by their groups. Windows without a menu for them also list the search and the scratchpad. */
export function listLibraries(sidebar: Sidebar, withTools: boolean): LibrarySection[] {
  const tools = [
    { id: 'search', title: qzResources.get('searchShapes') },
    { id: scratchpadTitle, title: qzResources.get('scratchpad') },
  ];
  const custom = sidebar.getCustomEntries().map(({ id, libs }) => ({
    id,
    title: libs.map(({ title }) => title).join(', ') || id,
  }));
  const sections = Object.entries(groups).map(([group, key]) => ({
    title: qzResources.get(key),
    libraries: paletteFamilies
      .filter(family => family.group === group)
      .map(family => ({ id: family.id, title: getTitle(family.title), names: getLibraryNames(family) })),
  }));
  return [
    { title: qzResources.get('tools'), libraries: withTools ? tools : [] },
    { title: qzResources.get('customShapes'), libraries: custom },
    ...sections,
  ].filter(({ libraries }) => libraries.length);
}
