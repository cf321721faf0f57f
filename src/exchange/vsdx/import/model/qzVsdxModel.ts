import { Graph } from '../../../../editor/graph';
import { ownApplication, textScale } from '../../ownPackages';
import { qzVsdxUtils } from '../qzVsdxUtils';
import { getKnownShape } from '../shape/knownOutlines';
import { qzPropertiesManager } from '../sheet/qzPropertiesManager';
import { qzVsdxConstants as names } from '../sheet/qzVsdxConstants';
import { Style } from '../sheet/Style';
import { qzVsdxTheme } from '../theme/qzVsdxTheme';
import type { XmlDocument, XmlElement } from '../xml/types';
import { applicationPart, packageFolder } from './packageFolder';
import { qzVsdxMaster } from './qzVsdxMaster';
import { qzVsdxPage } from './qzVsdxPage';

/** A package as objects. */
export class qzVsdxModel {
  readonly rootElement: XmlElement | null;
  readonly pm = new qzPropertiesManager();
  readonly stylesheets = new Map<string, Style>();
  readonly themes = new Map<number, qzVsdxTheme>();
  defaultTheme: qzVsdxTheme | null = null;
  readonly masters = new Map<string, qzVsdxMaster>();
  readonly pages = new Map<number, qzVsdxPage>();
  /** The names of those whose contents are missing or damaged. */
  readonly unreadPages: string[] = [];
  /** The files of pictures that can't be shown. */
  readonly lostPictures = new Set<string>();
  /** Shapes inherit from what is missing or damaged. */
  hasLostMasters = false;
  private readonly partPaths: ReadonlyMap<XmlDocument, string>;
  /** The values of the style `shape` by the outlines, since most shapes of a drawing look like others. */
  private readonly outlines = new Map<string, string>();

  constructor(
    document: XmlDocument,
    readonly xmlDocs: ReadonlyMap<string, XmlDocument>,
    /** The pictures in base64 by their paths. */
    readonly media: ReadonlyMap<string, string>,
  ) {
    this.partPaths = new Map([...xmlDocs].map(([path, part]) => [part, path]));
    const isRoot = (element: XmlElement): boolean => element.nodeName.toLowerCase() === `${packageFolder}document`;
    this.rootElement = qzVsdxUtils.getDirectChildElements(document).find(isRoot) ?? null;
    this.pm.initialise(this.rootElement);
    const application = this.getXmlDoc(applicationPart)?.getElementsByTagName('Application')[0]?.textContent;
    if (application === ownApplication) this.pm.textScale = textScale;
    this.initStylesheets();
    this.initThemes();
    this.initMasters();
    this.initPages();
  }

  private initStylesheets(): void {
    const sheets = this.rootElement?.getElementsByTagName(names.STYLE_SHEETS)[0];
    for (const element of sheets?.getElementsByTagName(names.STYLE_SHEET) ?? []) {
      this.stylesheets.set(element.getAttribute(names.ID) ?? '', new Style(element, this));
    }
    for (const sheet of this.stylesheets.values()) sheet.stylesheetRefs(this);
  }

  /** The themes that the document refers to. Files without these references still have them by their name. */
  private initThemes(): void {
    const relationships = this.getXmlDoc(`${packageFolder}/_rels/document.xml.rels`);
    const isTheme = (relationship: XmlElement): boolean => /\/theme$/.test(relationship.getAttribute('Type') ?? '');
    const referred = Array.from(relationships?.getElementsByTagName('Relationship') ?? [])
      .filter(isTheme)
      .map(relationship => resolvePath(packageFolder, relationship.getAttribute('Target') ?? ''));
    const named = [...this.xmlDocs.keys()].filter(path => /^visio\/theme\/theme\d+\.xml$/.test(path)).sort();
    for (const path of referred.length ? referred : named) {
      const root = this.getXmlDoc(path)?.documentElement;
      if (!(root instanceof Element)) continue;
      const theme = new qzVsdxTheme(root);
      const index = theme.getThemeIndex();
      if (!this.themes.has(index)) this.themes.set(index, theme);
    }
  }

  private initMasters(): void {
    for (const element of this.getListed('masters', names.MASTERS, names.MASTER)) {
      const master = new qzVsdxMaster(element, this);
      this.masters.set(master.getId(), master);
    }
  }

  private initPages(): void {
    for (const element of this.getListed('pages', 'Pages', 'Page')) {
      const page = new qzVsdxPage(element, this);
      this.pages.set(page.getId(), page);
    }
  }

  private getListed(part: string, listName: string, name: string): XmlElement[] {
    const document = this.getXmlDoc(`${packageFolder}/${part}/${part}.xml`);
    const list = document && qzVsdxUtils.getDirectChildNamedElements(document, listName)[0];
    return list ? qzVsdxUtils.getDirectChildNamedElements(list, name) : [];
  }

  getPropertiesManager(): qzPropertiesManager {
    return this.pm;
  }

  getStylesheet(id: string): Style | null {
    return this.stylesheets.get(id) ?? null;
  }

  /** The first theme, for shapes whose page names none. */
  getDefaultTheme(): qzVsdxTheme | null {
    this.defaultTheme ??= this.themes.values().next().value ?? null;
    return this.defaultTheme;
  }

  getMaster(id: string): qzVsdxMaster | null {
    const master = this.masters.get(id);
    if (id && !master?.contents) this.hasLostMasters = true;
    return master ?? null;
  }

  getMasterShapes(): ReadonlyMap<string, qzVsdxMaster> {
    return this.masters;
  }

  getPages(): ReadonlyMap<number, qzVsdxPage> {
    return this.pages;
  }

  getXmlDoc(path: string): XmlDocument | null {
    return this.xmlDocs.get(path) ?? null;
  }

  getPartPath(document: XmlDocument): string {
    return this.partPaths.get(document) ?? '';
  }

  /** A picture in base64, or null. */
  getMedia(fileName: string): string | null {
    return this.media.get(`${packageFolder}/media/${fileName}`) || null;
  }

  /** The style `shape` that draws an outline. */
  getOutlineStyle(xml: string): string {
    const style = this.outlines.get(xml) ?? getKnownShape(xml) ?? `stencil(${Graph.compress(xml)})`;
    this.outlines.set(xml, style);
    return style;
  }

  getRelationship(id: string | null, path: string): XmlElement | null {
    const relationships = id ? this.getXmlDoc(path)?.getElementsByTagName('Relationship') : null;
    return Array.from(relationships ?? []).find(relationship => relationship.getAttribute('Id') === id) ?? null;
  }

  /** The part with the contents of a page or master, to which its entry in the list refers. */
  getContents(rel: XmlElement, list: string, type: string): { document: XmlDocument; name: string } | null {
    const relationship = this.getRelationship(
      rel.getAttribute('r:id'),
      `${packageFolder}/${list}/_rels/${list}.xml.rels`,
    );
    if (!relationship?.getAttribute('Type')?.endsWith(type)) return null;
    const name = relationship.getAttribute('Target') ?? '';
    const document = this.getXmlDoc(resolvePath(`${packageFolder}/${list}`, name));
    return document && { document, name };
  }
}

/** Targets are mostly files beside the part that refers to them; some programs write paths from the root. */
const resolvePath = (folder: string, target: string): string =>
  target.startsWith('/') ? target.slice(1) : `${folder}/${target}`;
