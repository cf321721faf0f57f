import { MiroImporter } from './MiroImporter';

// The application and plug-ins look for importers among the page's globals.
Object.assign(globalThis, { MiroImporter });
