/** The folder of a package that holds the drawing. */
export const packageFolder = 'visio';

/** Tells which program has written a package, of whatever kind. */
export const applicationPart = 'docProps/app.xml';
