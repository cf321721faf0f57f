import { qzUtils } from '../util/qzUtils';

/** Owns the elements that are values of cells: each would keep the whole document that it was read from. */
let owner: XMLDocument | undefined;

/** A copy of an element that can be the value of a cell. */
export const copyElement = <T extends Node>(node: T, deep: boolean): T => {
  owner ??= qzUtils.createXmlDocument();
  return qzUtils.importNode(owner, node, deep);
};
