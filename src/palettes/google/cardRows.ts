/*
 * Holds the data from which cardPalettes.ts makes its cards, apart from any drawing code. Rows are
 * tuples read by position, with optional fields last, so a field can't be skipped when a later one
 * is given. What a row leaves out, such as search words, is derived from its label or icon. Line
 * breaks in labels are part of the layout, and the widths beside them were chosen to suit, so a
 * changed label may need new widths too.
 */
import type { Point, Size } from '../../editor/sidebar';

/** What the cards for Google's services show. Labels may have two lines. */

/** The icon's width and height are parts of the largest size; some cards are higher for their label. */
type Device = readonly [label: string, icon: string, scales: Size, more?: number, words?: string];

/**
 * In each row one of the two scales is 1, so the longer side of the icon takes the largest size
 * and the other keeps its proportion. The fourth field adds height, here 15 for four of the
 * labels; rows that need just their own search words must still give it as 0, as Database does.
 * Local-Compute sets its words because the default would come from its icon name and read compute
 * engine icon.
 */
export const devices: readonly Device[] = [
  ['Application', 'application', [1, 0.8]],
  ['Beacon', 'beacon', [0.73, 1]],
  ['Circuit-Board', 'circuit_board', [1, 0.9], 15],
  ['Database', 'database', [1, 0.9], 0, 'database db'],
  ['Desktop', 'desktop', [1, 0.9]],
  ['Desktop and Mobile', 'desktop_and_mobile', [1, 0.66], 15],
  ['Game', 'game', [1, 0.54]],
  ['Gateway', 'gateway_icon', [1, 0.44]],
  ['Laptop', 'laptop', [1, 0.66]],
  ['Lightbulb', 'lightbulb', [0.7, 1], 0, 'lighbulb'],
  ['List', 'list', [0.89, 1]],
  ['Live', 'live', [0.74, 1]],
  ['Local-Compute', 'compute_engine_icon', [1, 0.89], 15, 'local compute'],
  ['Mobile Devices', 'mobile_devices', [1, 0.73], 15],
  ['Payment', 'payment', [1, 0.8]],
  ['Phone', 'phone', [0.64, 1]],
  ['Record', 'record', [1, 0.66]],
  ['Report', 'report', [1, 1]],
  ['Retail', 'retail', [1, 0.89]],
  ['Speaker', 'speaker', [0.7, 1]],
  ['Storage', 'storage', [1, 0.8]],
  ['Stream', 'stream', [1, 0.82]],
  ['Users', 'users', [1, 0.63]],
  ['Webcam', 'webcam', [0.5, 1]],
];

/** The widths are those of the plain card and of those with a name. */
type Product = readonly [label: string, icon: string, scales: Size, widths: Size, words?: string];

/**
 * Scales work as for the devices, with the longer side at 1. The second width is never below the
 * first, and it grows where a label of two lines has to fit into one: Google Play Game Services
 * goes from 150 to 220, while Firebase stays at 100. Search words come from the title in lower
 * case; Forseti gives its own, so the word security doesn't lead to it.
 */
export const products: readonly Product[] = [
  ['Kubernetes', 'kubernetes_logo', [1, 0.97], [130, 130]],
  ['TensorFlow', 'tensorflow_logo', [0.94, 1], [130, 130]],
  ['Forseti\nSecurity', 'forseti_logo', [0.98, 1], [110, 150], 'forseti'],
  ['Istio', 'istio_logo', [0.67, 1], [80, 90]],
  ['Firebase', 'firebase', [0.72, 1], [100, 100]],
  ['Fastly', 'fastly', [1, 0.39], [100, 100]],
  ['AdMob', 'admob', [1, 1], [110, 110]],
  ['Google Play\nGame Services', 'google_play_game_service', [1, 0.69], [150, 220]],
  ['Campaign\nManager', 'campaign_manager', [1, 1], [120, 170]],
  ['Google\nAnalytics', 'google_analytics', [1, 1], [120, 160]],
  ['Google\nAds', 'google_ads', [1, 1], [100, 130]],
  ['Avere Physical\nAppliance', 'avere', [1, 0.33], [150, 200]],
  ['Google\nAnalytics 360', 'google_analytics_360', [1, 0.98], [140, 180]],
  ['Google Ad\nManager', 'google_ad_manager', [1, 1], [120, 170]],
];

/** What other systems and one's own software do beside the cloud. */
export const genericServices: readonly string[] = [
  'Application Server',
  'Web Server',
  'Virtual Machine',
  'Container',
  'Database',
  'Cache',
  'File System',
  'Queue',
  'Messaging',
  'Scheduled Tasks',
  'Batch',
  'Search',
  'Repository',
  'Log',
  'Monitor',
  'Security Service',
];

/**
 * The label does three jobs: it is the text on the card, it selects the picture through getImage,
 * and in lower case it supplies the search words. Rewording it can therefore lose the picture. The
 * width is given by hand and has to leave room for the picture of 42 beside the text, as in the
 * 170 for Kubernetes Engine.
 */
export const expandedProducts: readonly (readonly [label: string, width: number])[] = [
  ['Compute Engine', 150],
  ['BigQuery', 140],
  ['App Engine', 140],
  ['Dataflow', 140],
  ['Kubernetes Engine', 170],
  ['Cloud Storage', 140],
  ['Cloud Bigtable', 140],
  ['Cloud Pub/Sub', 140],
  ['Cloud SQL', 140],
];

/**
 * Exceptions for single services; an absent field falls back to its default in createServices. A
 * title given here also feeds the default search words and the lookup of the picture, so it is
 * more than a caption.
 */
interface ServiceDetails {
  /** Where it isn't the label in one line. */
  title?: string;
  /** Search words; those of the title when absent. */
  words?: string;
  /** Where the picture stands, if its middle isn't that of the others. */
  offset?: Point;
}

/** The widths of the plain card and of those with a name, and the size of the picture. */
type Service = readonly [label: string, widths: Size, picture: Size, details?: ServiceDetails];

/**
 * One group of services whose cards share a set of search words. The rows are turned into cards in
 * their order here.
 */
export interface ServiceCategory {
  name: string;
  /** Search words of all its cards. */
  words: string;
  /**
   * Each row yields several cards, which all use the same picture.
   */
  services: readonly Service[];
}

/**
 * Added to the search words of interface services, so that they are found by the long form as well
 * as by API.
 */
const INTERFACE = 'application programming interface';

/**
 * Picture sizes are absolute here, not scales: each fits a square of 30 and has at least one side
 * of 30. Cloud Storage with [30, 24] is placed at [15, 18] by default. Advanced Solutions Lab
 * would get [17, 15] and sets [15, 19] instead. Cloud External IP Addresses has a title in the
 * singular, and that title, not the label, selects its picture. Abbreviations such as DNS and VPN
 * have words that spell them out, since the default would hold just the letters.
 */
export const serviceCategories: readonly ServiceCategory[] = [
  {
    name: 'Storage',
    words: 'storage',
    services: [
      ['Cloud\nStorage', [120, 150], [30, 24]],
      ['Persistent\nDisk', [130, 150], [24, 30]],
      ['Filestore', [120, 120], [30, 24]],
    ],
  },
  {
    name: 'Networking',
    words: 'networking',
    services: [
      ['Virtual\nPrivate Cloud', [150, 180], [30, 30]],
      ['Cloud\nInterconnect', [140, 180], [30, 27]],
      ['Cloud Load\nBalancing', [140, 190], [30, 30]],
      ['Cloud\nDNS', [110, 130], [30, 30], { words: 'cloud dns domain name server' }],
      ['Cloud\nCDN', [110, 140], [30, 30]],
      ['Cloud\nNetwork', [120, 150], [30, 28]],
      [
        'Cloud External\nIP Addresses',
        [150, 220],
        [30, 30],
        { title: 'Cloud External IP Address', words: 'cloud external ip address internet protocol' },
      ],
      ['Cloud\nRoutes', [110, 150], [30, 28]],
      ['Cloud\nFirewall Rules', [150, 180], [30, 30]],
      ['Cloud\nVPN', [100, 130], [27, 30], { words: 'cloud vpn virtual private network' }],
      ['Cloud\nRouter', [110, 150], [30, 30]],
      ['Cloud\nArmor', [110, 140], [26, 30]],
      ['Standard\nNetwork Tier', [140, 190], [30, 15]],
      ['Premium\nNetwork Tier', [140, 190], [30, 15]],
      ['Partner\nInterconnect', [140, 180], [30, 21]],
    ],
  },
  {
    name: 'Cloud AI',
    words: 'ai artificial intelligence',
    services: [
      ['Cloud Machine\nLearning', [160, 210], [30, 27]],
      ['Natural\nLanguage API', [150, 190], [30, 24], { words: `natural language api ${INTERFACE}` }],
      ['Vision\nAPI', [110, 130], [30, 24], { words: `vision api ${INTERFACE}` }],
      ['Translation\nAPI', [130, 160], [30, 27], { words: `translation api ${INTERFACE}` }],
      ['Speech-to-text', [150, 150], [27, 30], { words: 'speech to text' }],
      ['Jobs\nAPI', [100, 120], [30, 30], { words: `jobs api ${INTERFACE}` }],
      ['Cloud Video\nIntelligence API', [160, 230], [30, 21], { words: `cloud video intelligence api ${INTERFACE}` }],
      ['Advanced\nSolutions Lab', [140, 200], [26, 30], { offset: [15, 19] }],
    ],
  },
  {
    name: 'Management Tools',
    words: 'management tools',
    services: [
      ['Stackdriver', [140, 140], [30, 26]],
      ['Debugger', [130, 130], [24, 30]],
      ['Monitoring', [130, 130], [30, 21]],
      ['Deployment\nManager', [140, 190], [30, 21]],
      ['Logging', [120, 120], [30, 28]],
      ['Cloud\nConsole', [120, 150], [30, 30]],
      ['Error\nReporting', [130, 160], [30, 30]],
      ['Cloud\nShell', [110, 140], [30, 30]],
      ['Trace', [110, 110], [30, 30]],
      ['Cloud\nMobile App', [130, 170], [30, 30]],
      ['Profiler', [130, 170], [26, 30]],
      ['Billing\nAPI', [110, 130], [30, 30], { words: `billing api ${INTERFACE}` }],
      ['Cloud\nAPI', [110, 130], [30, 30], { words: `cloud api apis ${INTERFACE}` }],
    ],
  },
  {
    name: 'Developer Tools',
    words: 'dev developer tools',
    services: [
      ['Cloud\nSDK', [110, 140], [30, 30], { words: 'cloud sdk software development kit' }],
      ['Cloud\nBuild', [110, 140], [26, 30]],
      ['Gradle App\nEnginge Plugin', [160, 220], [30, 30], { words: 'gradle app engine plugin' }],
      ['Cloud Tools for\nVisual Studio', [160, 230], [30, 16]],
      ['Cloud Source\nRepositories', [150, 220], [30, 30]],
      ['Maven App\nEngine Plugin', [150, 210], [30, 30]],
      ['Cloud Tools\nfor Eclipse', [140, 200], [30, 30]],
      ['Cloud Tools\nfor IntelliJ', [140, 190], [30, 30]],
      ['Cloud\nTest Lab', [120, 160], [30, 30]],
      ['Cloud Tools for\nPowerShell', [150, 220], [30, 16]],
      ['IDE Plugins', [140, 140], [30, 16], { words: 'ide plugins integrated development environment' }],
      ['Artifact\nRegistry', [130, 170], [30, 27]],
    ],
  },
];

/**
 * Unlike ServiceCategory, it gives no widths or picture sizes: createHexagons works out the widths
 * from the length of the text and the stencil name from the label.
 */
export interface HexagonCategory {
  name: string;
  /**
   * These come before the title in the tags of each card, so a search for the category finds all
   * of its services.
   */
  words: string;
  /** Separated by commas. */
  services: string;
}

/**
 * The lists are split at a comma followed by a space, so no label may contain that pair, and a
 * string continued on the next line must end with it, or two labels would merge into one. A line
 * break inside a label stays and shapes the card: Cloud and Pub/Sub on two lines have 7 letters at
 * most and give a width of 110, while the 13 of the whole title give 150. BigQuery has no break,
 * so both of its widths are 120.
 */
export const hexagonCategories: readonly HexagonCategory[] = [
  {
    name: 'Compute',
    words: 'compute',
    services:
      'Compute\nEngine, App\nEngine, Kubernetes\nEngine, Cloud\nFunctions, Cloud Run, Cloud\nGPU, Cloud\nTPU, ' +
      'Container\nOptimized OS, VMware\nEngine, Bare Metal\nSolution',
  },
  {
    name: 'Databases',
    words: 'databases database',
    services:
      'Cloud\nSQL, Cloud\nSpanner, Cloud\nBigtable, Firestore, Datastore, Memorystore, AlloyDB, Database Migration\nService',
  },
  {
    name: 'Data Analytics',
    words: 'data analytics big data',
    services:
      'BigQuery, Dataflow, Dataproc, Cloud\nPub/Sub, Cloud\nComposer, Data\nFusion, Data\nCatalog, Dataprep, Datalab, ' +
      'Looker, Data\nStudio, Genomics',
  },
  {
    name: 'Identity and Security',
    words: 'identity and security',
    services:
      'Cloud\nIAM, Identity-Aware\nProxy, Cloud\nIdentity, Key Management\nService, Cloud\nHSM, Secret\nManager, ' +
      'Security Command\nCenter, Cloud Security\nScanner, Data Loss\nPrevention API, Binary\nAuthorization, ' +
      'Resource\nManager, Titan\nSecurity Key',
  },
  {
    name: 'API Management',
    words: `api management ${INTERFACE}`,
    services:
      'API\nAnalytics, API\nMonetization, Apigee API\nPlatform, Apigee\nSense, Cloud\nEndpoints, Developer\nPortal, API\nGateway',
  },
  {
    name: 'Internet of Things',
    words: 'iot internet of things',
    services: 'Cloud\nIoT Core, Cloud\nIoT Edge, Edge\nTPU',
  },
  {
    name: 'Migration',
    words: 'migration data transfer',
    services:
      'Transfer\nAppliance, Storage Transfer\nService, BigQuery Data\nTransfer Service, Migrate for\nCompute Engine, Migrate to\nContainers',
  },
];
