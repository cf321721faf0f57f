/*
 * Holds the tables from which the icon palettes are made: service icons in categories, older
 * pictures kept for documents, and generic icons. A row is either a string with several entries or
 * a tuple for one entry with its own size, file or words. In both, the text before the colon is
 * the title and the text after it names the symbol. The tables of services stay raw here and are
 * read by the code that builds the palettes, while the generic rows are read through a function
 * that supplies their default size. A change to a title or file name also changes the icon that a
 * style refers to.
 */
import { type PictureEntry, type PictureRow, readPictureRows } from '../parts/pictureRows.ts';

/** The pictures of services, which stand on discs. */
export interface ServiceCategory {
  /** In the id of the palette. */
  name: string;
  /** Search words of all entries. */
  words: string;
  /**
   * Within a string, commas separate entries and line breaks are mere layout. A title that
   * contains a comma itself therefore needs a tuple, or it would be read as two entries.
   */
  rows: readonly PictureRow[];
}

/** The side of a disc. */
export const SIDE = 50;
/**
 * A single entry on a square of 50 by 50 whose file is given outright. Use it when the title has a
 * comma or differs from the name of its picture. The words may be left out; those given are the
 * search words of this one entry, in addition to the words of its category.
 */
const square = (entry: string, file: string, words?: string): PictureRow => [entry, SIDE, SIDE, { file, words }];

/**
 * The three runtimes and the malware scanner have commas in their titles, which is why they
 * interrupt the long strings. Their files keep the comma, as in SAP_BTP,_Kyma_runtime.svg, and the
 * icon name in the style is that file name without its ending. The order of the rows is the order
 * in which the entries are read, so a tuple stands at the place where its icon belongs.
 */
export const foundation: ServiceCategory = {
  name: 'Foundation',
  words: 'sap btp service icons foundation ',
  rows: [
    square('SAP BTP, ABAP environment: alpha-a-box', 'SAP_BTP,_ABAP_environment.svg', 'btp abap environment'),
    square('SAP BTP, Cloud Foundry runtime: anvil', 'SAP_BTP,_Cloud_Foundry_runtime.svg', 'btp cloud foundry runtime'),
    square('SAP BTP, Kyma runtime: ship-wheel', 'SAP_BTP,_Kyma_runtime.svg', 'btp kyma runtime kubernetes'),
    `SAP Alert Notification service for SAP BTP: bell-alert, Application Autoscaler: arrow-expand-all,
    SAP Application Logging service for SAP BTP: text-box, SAP Audit Log Service: clipboard-search,
    SAP Authorization and Trust Management service: shield-check, SAP Authorization Management Service: account-key,
    SAP Automation Pilot: airplane, SAP Cloud Identity Service: cloud/account`,
    square(
      'SAP Cloud Identity, SAP Malware Scanning Service: bug-check',
      'SAP_Cloud_Identity,_SAP_Malware_Scanning_Service.svg',
      'cloud identity malware scanning service virus',
    ),
    `Identity Authentication: fingerprint, Identity Directory: card-account-details, Identity Provisioning: account-sync,
    SAP Cloud Logging: cloud/text-box, SAP Cloud Transport Management: truck, SAP Connectivity Service: connection,
    SAP Continuous Integration and Delivery: infinity, SAP Credential Store: key-chain-variant, SAP Custom Domain service: web/tag,
    SAP Destination service: map-marker, SAP Job Scheduling service: calendar-clock, SAP Keystore Service: safe,
    SAP Monitoring service for SAP BTP: monitor-dashboard, Object Store on SAP BTP: archive, SAP Private Link service: link-lock,
    SAP Secure Login Service for SAP GUI: login, SAP Service Manager: cog, Cloud Connector2: cloud/connection`,
  ],
};

/**
 * API Management names its file because the spelling there is Managment, unlike the title. Keep
 * the two apart: the style takes its icon name from the file, and a name that matches no picture
 * would leave the disc empty.
 */
export const integration: ServiceCategory = {
  name: 'Integration Suite',
  words: 'sap btp service icons integration suite ',
  rows: [
    `SAP Integration Suite: puzzle, SAP Integration Suite - Advanced Event Mesh: hub/star`,
    square(
      'SAP Integration Suite - API Management: api',
      'SAP_Integration_Suite_-_API_Managment.svg',
      'integration suite api application programming interface management',
    ),
    `SAP Integration Suite - Cloud Integration: cloud/puzzle, SAP Integration Suite - Data Space Integration: database-sync,
    SAP Integration Suite - Event Mesh: hub, SAP Integration Suite - Integration Advisor: lightbulb-on,
    SAP Integration Suite - Integration Assessment: clipboard-check, SAP Integration Suite - Migration Assessment: clipboard-arrow-right,
    SAP Integration Suite - Open Connectors: power-plug, SAP Integration Suite - SAP Graph: graph,
    SAP Integration Suite - Trading Partner Management: handshake, Edge Integration Cell: hexagon/puzzle,
    API Business Hub Enterprise: api/office-building, SAP Business Accelerator Hub: speedometer,
    SAP Event Broker for SAP Cloud Applications: lightning-bolt, SAP Master Data Integration: database-import,
    Cloud Integration Automation: cloud/cogs, Cloud Transport Management: truck-delivery`,
  ],
};

/**
 * UI Theme Designer is a tuple for the sake of its words alone. It gives no file, so the size has
 * to be written out just to reach the fourth place.
 */
export const development: ServiceCategory = {
  name: 'App Dev Automation',
  words: 'sap btp service icons app dev automation application development ',
  rows: [
    `Business Application Studio: application-edit, SAP Build Work Zone - Standard Edition: view-dashboard,
    SAP Build Work Zone - Advanced Edition: view-dashboard/star`,
    ['UI Theme Designer: palette', SIDE, SIDE, { words: 'ui user interface theme designer' }],
    `SAP Build Apps: apps, SAP Build Code: code-tags, SAP Build Process Automation: sitemap, SAP Task Center: clipboard-check,
    HTML5_App_Repository: language-html5, UI5 flexibility for key users: account-edit, SAP Mobile Services: cellphone-cog`,
  ],
};

/**
 * SAP HANA Cloud must keep its symbol here, since the category for artificial intelligence lists
 * the same title without one and relies on this picture.
 */
export const analytics: ServiceCategory = {
  name: 'Data Analytics',
  words: 'sap btp service icons data analytics ',
  rows: [
    `SAP Master Data Governance: database-check, SAP Analytics Cloud Embedded Edition: chart-bar/cube,
    SAP Analytics Cloud: cloud/chart-bar, SAP Datasphere: orbit, SAP HANA Spatial Services: map-marker-radius,
    SAP Persistence Service ASE: content-save, SAP HANA Cloud: database/cloud`,
  ],
};

/**
 * Two entries point to files that end in 2 while their titles do not. The pictures without the 2
 * are still listed among the older ones below, so documents that refer to them keep working.
 * Dropping the 2 here would switch the palette to those older pictures.
 */
export const intelligence: ServiceCategory = {
  name: 'AI',
  words: 'sap btp service icons ai artificial intelligence ',
  rows: [
    `Data Attribute Recommendation: table-star, Document Information Extraction: file-search,
    Personalized Recommendation: account-star, SAP Translation Hub: translate`,
    ['SAP_AI_Core: brain', SIDE, SIDE, { words: 'ai core artificial intelligence' }],
    square('Invoice Object Recommendation: receipt-text', 'Invoice_Object_Recommendation2.svg'),
    ['SAP AI Launchpad: rocket-launch', SIDE, SIDE, { words: 'ai launchpad artificial intelligence' }],
    'SAP Document Grounding: file-document/anchor',
    square('Service Ticket Intelligence: ticket', 'Service_Ticket_Intelligence2.svg'),
    // SAP HANA Cloud has no icon here: its picture comes with the palette of data and analytics
    'SAP HANA Cloud, SAP Digital Assistant Service: robot-happy',
  ],
};

/**
 * The palettes are registered from the five constants by name and not from this list, so a new
 * category has to be added here and in the registration.
 */
export const serviceCategories = [foundation, integration, development, analytics, intelligence];

/** Pictures that no palette offers, but documents may have. */
export const olderPictures: readonly PictureRow[] = [
  `Cloud Integration Automation2: cloud/cogs, Identity Authentication2: fingerprint, Identity Directory2: card-account-details,
  Identity Provisioning2: account-sync, Invoice Object Recommendation: receipt-text, Service Ticket Intelligence: ticket,
  SAP Build Apps - Copy: apps, SAP Build Process Automation - Copy: sitemap`,
];

/** Icons for what surrounds the services; each is a picture and a stencil. */
const genericRows: readonly PictureRow[] = [
  'Adapter: power-plug',
  ['Admin: account-tie', 24, 28],
  ['Alert: alert', 28, 25],
  ['API: api', 28, 28, { words: 'api application programming interface' }],
  ['App: application', 28, 25],
  ['Building: office-building', 29, 28],
  'Cloud Connector: cloud-sync',
  ['Cloud: cloud', 28, 18],
  ['Deploy: rocket-launch', 25, 28],
  `Desktop: monitor, Devices: monitor-cellphone, Document: file-document, Documents: file-document-multiple, Event: lightning-bolt,
  Factory: factory, Feature: star, Info: information, Key: key, Link: link-variant, Locked: lock, Machine: robot-industrial,
  Message: message-text, Mobile: cellphone, On-Premise: server, Settings: cog, Success: check-circle,
  Third Party: account-arrow-right, User: account, Web: web`,
];

/** The side of a generic icon. */
const GENERIC_SIDE = 28;
/**
 * Rows without a size become 28 by 28, whereas a tuple such as Cloud keeps its 28 by 18. The rows
 * are read anew at each call, so callers get lists of their own.
 */
export const readGenericIcons = (): PictureEntry[] => readPictureRows(genericRows, GENERIC_SIDE);

/** The name of the stencil of a generic icon. */
export const getGenericName = (title: string): string => title.toLowerCase().replace(/[ -]/g, '_');
