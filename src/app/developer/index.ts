/**
 * Tools for those who work on the program: they look into diagrams, documents and their checksums. They load in pages
 * that were started with "test=1", as a submenu of the help. Their results are for the console.
 */
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { checkBounds } from './checkBounds';
import { checkPastedData } from './checkPastedData';
import { compareChecksums, logDocument } from './documentState';
import { PageDifferences } from './PageDifferences';
import { toggleTiming } from './timing';
import { traceExport } from './traceExport';

defineActions(({ ui }) => {
  const differences = new PageDifferences(ui);
  return {
    checkBounds: () => checkBounds(ui),
    comparePages: () => differences.show(),
    compareChecksums: () => compareChecksums(ui),
    logDocument: () => logDocument(ui),
    traceExport: () => traceExport(ui),
    checkPastedData: () => checkPastedData(ui),
    measureTimes: () => toggleTiming(ui),
  };
});

defineMenus(() => ({
  testDevelop: [
    ...['checkBounds', 'comparePages', 'compareChecksums', '-'],
    ...['logDocument', 'traceExport', 'checkPastedData', '-'],
    'measureTimes',
  ],
}));
