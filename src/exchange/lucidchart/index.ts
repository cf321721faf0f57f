import { LucidConverter } from './LucidConverter';

export const LucidImporter = new LucidConverter();

// The application and plug-ins look for importers among the page's globals.
Object.assign(globalThis, { LucidImporter });
