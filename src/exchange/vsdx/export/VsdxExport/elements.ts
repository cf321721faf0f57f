/*
 * Gives the exporter methods for making elements of a sheet, which its other features call, such
 * as edges for the rows of their routes.
 */
import { extend, feature } from '../../../../core/compose';
import type { SheetDocument, SheetElement } from '../SheetDocument';
import { type CellValue, createCell, createElement, createLengthCell } from '../sheetElements';
import { VsdxExport } from './VsdxExport';

/** Documents without namespaces, which plug-ins may bring. */
interface PlainDocument {
  createElement(name: string): SheetElement;
}

const elements = feature<VsdxExport>()({
  createElt(doc: SheetDocument & Partial<PlainDocument>, ns: string, name: string): SheetElement {
    // A document without createElementNS gets the bare name, and the namespace is dropped.
    return doc.createElementNS ? doc.createElementNS(ns, name) : doc.createElement!(name);
  },

  createCellElem(name: string, value: CellValue, xmlDoc: SheetDocument, formula?: string | null): SheetElement {
    return createCell(xmlDoc, name, value, formula);
  },

  // Takes a length in units of the diagram and converts it, whereas createCellElem takes its value
  // as it is.
  createCellElemScaled(name: string, value: number, xmlDoc: SheetDocument, formula?: string | null): SheetElement {
    return createLengthCell(xmlDoc, name, value, formula);
  },

  // The index is the caller's to count, from 1 within a section. X and Y are converted like other
  // lengths.
  createRow(type: string, index: number, x: number, y: number, xmlDoc: SheetDocument): SheetElement {
    const row = createElement(xmlDoc, 'Row', { T: type, IX: index });
    row.append(createLengthCell(xmlDoc, 'X', x), createLengthCell(xmlDoc, 'Y', y));
    return row;
  },
});

type Elements = typeof elements;
declare module './VsdxExport' {
  interface VsdxExport extends Elements {}
}
extend(VsdxExport, elements);
