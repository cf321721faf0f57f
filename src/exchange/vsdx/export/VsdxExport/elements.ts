import { extend, feature } from '../../../../core/compose';
import { type CellValue, createCell, createElement, createLengthCell } from '../sheetElements';
import { VsdxExport } from './VsdxExport';

const elements = feature<VsdxExport>()({
  createElt(doc: XMLDocument, ns: string, name: string): Element {
    return doc.createElementNS ? doc.createElementNS(ns, name) : doc.createElement(name);
  },

  createCellElem(name: string, value: CellValue, xmlDoc: XMLDocument, formula?: string | null): Element {
    return createCell(xmlDoc, name, value, formula);
  },

  createCellElemScaled(name: string, value: number, xmlDoc: XMLDocument, formula?: string | null): Element {
    return createLengthCell(xmlDoc, name, value, formula);
  },

  createRow(type: string, index: number, x: number, y: number, xmlDoc: XMLDocument): Element {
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
