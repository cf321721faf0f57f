import { VsdxExport } from './VsdxExport';

// Windows look for the exporter when the converters have loaded.
Object.assign(globalThis, { VsdxExport });
