/** What the importer needs of XML. The page's own documents have it, and so have those of `readSheetXml`. */

export interface XmlNode {
  readonly nodeName: string;
  readonly textContent: string | null;
}

interface XmlParent {
  readonly children: ArrayLike<XmlElement>;
  readonly firstElementChild: XmlElement | null;
  getElementsByTagName(name: string): ArrayLike<XmlElement> & Iterable<XmlElement>;
}

export interface XmlElement extends XmlNode, XmlParent {
  readonly childNodes: Iterable<XmlNode>;
  readonly ownerDocument: XmlDocument;
  getAttribute(name: string): string | null;
}

export interface XmlDocument extends XmlParent {
  readonly documentElement: XmlElement | null;
}

export const isText = ({ nodeName }: XmlNode): boolean => nodeName === '#text' || nodeName === '#cdata-section';
