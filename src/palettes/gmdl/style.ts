/*
 * Holds the colours and style fragments that the entries of this folder share. Each fragment ends
 * with a semicolon so that more can be joined on, and a full style such as SURFACE goes first,
 * since keys added behind it are meant to override.
 */
import { kit } from '../parts/interfaceParts';

export const WORDS = 'gmdl material design mockup user interface';
export const PRIMARY = '#3f51b5';
export const ACCENT = '#e91e63';
export const GREY = '#757575';
export const INK = '#212121';

export const widget = kit('qzgraph.gmdl', '', WORDS);

/** Plain surfaces; the raised ones lie above others. */
export const SURFACE = `html=1;dashed=0;whiteSpace=wrap;strokeColor=none;fillColor=#ffffff;fontColor=${INK};fontSize=14;`;
export const RAISED = `${SURFACE}shadow=1;rounded=1;absoluteArcSize=1;arcSize=4;`;
export const FLAT = `${SURFACE}fillColor=none;`;
export const START = 'align=left;spacingLeft=14;';
export const BUTTON = 'fontStyle=1;fontSize=13;';
export const LINE = 'html=1;strokeColor=none;fillColor=#e0e0e0;';
export const secondary = `fontSize=12;fontColor=${GREY};`;
