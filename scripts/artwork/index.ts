/*
 * Gathers the icon libraries into one map from the path of a file to a function that makes its
 * content. Building the map settles the names, while the drawing itself waits until a caller runs
 * one of the functions. A symbol set or stencil set becomes one XML file, whereas solids and
 * pictures become one file apiece. The map is built on the first call and kept for later ones.
 * Where two sources give the same path, the later one wins, so the order of the libraries matters.
 */
import { createSymbolSet, symbolSets } from '../stencils/index.ts';
import { alliedTelesis } from './alliedTelesis.ts';
import type { Artwork } from './artwork.ts';
import { atlassianLogos } from './atlassianLogos.ts';
import { aws } from './aws.ts';
import { cisco } from './cisco.ts';
import { cumulus } from './cumulus.ts';
import { diagramIcons } from './diagramIcons.ts';
import { createStencilSet } from './drawing.ts';
import { google } from './google.ts';
import { ibm } from './ibm.ts';
import { iosIcons } from './iosIcons.ts';
import { materialIcons } from './materialIcons.ts';
import { microsoft } from './microsoft.ts';
import { networks } from './networks.ts';
import { createPicture, toPicture } from './pictures.ts';
import { salesforce } from './salesforce.ts';
import { sap } from './sap.ts';
import { signs } from './signs.ts';
import { drawSolids } from './solids.ts';
import { veeam } from './veeam.ts';
import { web } from './web.ts';

/** All icon libraries. */
const libraries: Artwork[] = [
  materialIcons,
  iosIcons,
  atlassianLogos,
  ...aws,
  ...microsoft,
  ...diagramIcons,
  ...cisco,
  ...alliedTelesis,
  ...cumulus,
  ...networks,
  ...google,
  ...ibm,
  ...sap,
  salesforce,
  ...veeam,
  ...signs,
  ...web,
];

/**
 * Null until the first call of the function below.
 */
let files: Map<string, () => string> | null = null;

/** What makes each file, by its path below the pages. */
export function getArtworkFiles(): Map<string, () => string> {
  // Callers share this one map, so a change that one of them makes to it shows up for the others.
  if (files) return files;
  files = new Map();
  // These come first, so a library with a stencil set of the same name would replace the symbol
  // set.
  for (const file of Object.keys(symbolSets)) files.set(`stencils/${file}.xml`, () => createSymbolSet(file));
  for (const artwork of libraries) {
    if ('stencils' in artwork) {
      // The drawings of a stencil set share one file, so the path needs nothing from the drawings
      // themselves.
      files.set(`stencils/${artwork.stencils}.xml`, () => createStencilSet(artwork));
      continue;
    }
    if ('solids' in artwork) {
      // The name goes into the path as it stands, so it has to bring its own file extension if the
      // file is to have one.
      for (const { name, solids } of artwork.solids) {
        files.set(`img/lib/${artwork.pictures}/${name}`, () => drawSolids(solids));
      }
      continue;
    }
    for (const drawing of artwork.drawings) {
      // This runs at once rather than inside the function, because the path needs the name of the
      // picture. Several artworks may name the same folder, as the two for a category of IBM do;
      // their files then lie side by side.
      const picture = toPicture(drawing);
      files.set(`img/lib/${artwork.pictures}/${picture.name}`, () => createPicture(artwork, picture));
    }
  }
  return files;
}
