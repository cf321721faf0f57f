/*
 * Lists the icons of the IBM palettes as compact rows and turns them into entries with a title, a
 * file, search words and a size. Each category holds rows in the notation of readPictureRows: text
 * with "Title: picture" pairs, or a tuple where a pair needs its own size, words or colour.
 * readCategory expands the rows of one category and adds the name of the SVG file, which depends
 * on the folder and the title. The module that registers the palettes keeps the order of the
 * categories and calls readCategory inside the entries function of each palette. Nothing is cached
 * here, so every call reads the rows again.
 */
import { type PictureEntry, type PictureRow, readPictureRows } from '../parts/pictureRows.ts';
import { toStencilName } from '../parts/stencilNames.ts';

/** The side of an icon. */
export const SIDE = 60;
/** Clouds are lower than wide. */
const CLOUD_HEIGHT = 0.77 * SIDE;

/**
 * One palette of icons. The folder does two jobs: it is part of the path of each image, and
 * getFile compares it with "vpc" to choose how files are named. Renaming that folder therefore
 * means changing the check as well.
 */
interface Category {
  /** In the id of the palette and for users. */
  name: string;
  /** In the name of the operation, where it differs. */
  operation?: string;
  /** The folder of the pictures. */
  folder: string;
  /**
   * Holds for the pictures of the category, except where a row brings a colour of its own, as
   * those from paint do.
   */
  colour: string;
  /**
   * A comma followed by a space separates the pairs in a text row. A title with such a comma, like
   * "Governance, Risk & Compliance", therefore stands in a tuple of its own, even though its size
   * is the usual one.
   */
  rows: readonly PictureRow[];
}

/**
 * Shared by the whole category Data and by the servers and images in VPC.
 */
const GREEN = '#198038';
const BLUE = '#0f62fe';
/**
 * For the two kinds of storage in VPC.
 */
const PURPLE = '#8a3ffc';
/**
 * Shared by Miscellaneous and the tags in VPC.
 */
const GREY = '#525252';

/** Rows whose pictures aren't in the colour of their category. */
function paint(colour: string, entries: string): PictureRow[] {
  // The separator takes in line breaks and indentation after a comma, so a list may run over
  // several lines of a template. "Block Storage: harddisk, Object Storage: archive" with PURPLE
  // becomes two tuples, the first being ["Block Storage: harddisk", 60, 60, { colour: "#8a3ffc"
  // }]. Entries aren't trimmed, so the text must not start or end with white space, and a title
  // with a comma and a space would be cut in two.
  return entries.split(/,\s+/).map(entry => [entry, SIDE, SIDE, { colour }]);
}

/**
 * The order here is the order of the palettes, and the order of rows is that of the icons; this is
 * why the calls of paint in VPC are spread in between the plain rows. A title is more than a
 * label, as the file name is derived from it: changing "Build & Test" also changes which SVG is
 * loaded. The picture after the colon doesn't enter that name. Titles have to differ within a
 * folder, as "Enterprise" and "Enterprise 2" do, but may recur across folders: "Data Services" is
 * in both Data and Management.
 */
export const categories: readonly Category[] = [
  {
    name: 'Analytics',
    folder: 'analytics',
    colour: '#6929c4',
    rows: [
      ['Analytics: chart-areaspline', SIDE, SIDE, { words: '' }],
      `Data Integration: set-merge, Data Repositories: database, Device Analytics: cellphone-information,
      Streaming Computing: waves`,
    ],
  },
  {
    name: 'Applications',
    folder: 'applications',
    colour: '#0072c3',
    rows: [
      `Actionable Insight: lightbulb-on, Annotate: comment-edit, API Developer Portal: laptop-account,
      API Polyglot Runtimes: code-braces, App Server: server, Application Logic: sitemap, Automation Tools: robot,
      Enterprise Applications: office-building, Index: format-list-numbered, IoT Application: access-point-network,
      Microservice: hexagon-outline, Mobile App: cellphone, Ontology: graph, Open Source Tools: tools,
      Runtime Services: play-circle, SaaS Applications: application-cog, Service Broker: handshake,
      Speech to Text: microphone-message, Visual Recognition: eye, Visualization: chart-pie`,
    ],
  },
  {
    name: 'Blockchain',
    folder: 'blockchain',
    colour: '#005d5d',
    rows: [
      `Blockchain: link-variant, Blockchain Developer: account-hard-hat, Certificate Authority: certificate,
      Client Application: application, Communication: forum, Consensus: account-check, E-Cert: file-certificate,
      Event: lightning-bolt, Event Listener: ear-hearing, Existing Enterprise Systems: office-building,
      Hyperledger Fabric: hexagon-multiple, Identity Access Manager: account-key, Key Management: key,
      Ledger: notebook, Membership: card-account-details, Membership Services Provider API: api, Message Bus: lan,
      Node: circle-double, Services: cogs, Smart Contract: file-sign, Transaction Manager: swap-horizontal-bold,
      Wallet: wallet`,
    ],
  },
  {
    name: 'Data',
    folder: 'data',
    colour: GREEN,
    rows: [
      `Caches: lightning-bolt-circle, Conversation (Trained & Deployed): message-processing, Cloud: cloud,
      Data Services: database-cog, Data Sources: database-export, Device Identity Service: cellphone-key,
      Device Registry: cellphone-text, Enterprise Data: domain, Enterprise User Directory: folder-account,
      File Repository: folder-multiple, Ground Truth: check-decagram, Model: cube-scan,
      TMS Data Interface: truck-delivery`,
    ],
  },
  {
    name: 'DevOps',
    folder: 'devops',
    colour: '#9f1853',
    rows: [
      `Artifact Management: archive, Build & Test: hammer-wrench, Code Editor: code-tags,
      Collaborative Development: account-group, Configuration Management: tune-vertical, Continuous Deploy: rocket-launch,
      Continuous Testing: test-tube, DevOps: infinity, Provision: package-variant, Release Management: tag-check`,
    ],
  },
  {
    name: 'Infrastructure',
    folder: 'infrastructure',
    colour: '#0043ce',
    rows: [
      `Channels: transit-connection-variant, Cloud Messaging: message-text, Dashboard: view-dashboard,
      Diagnostics: stethoscope, Edge Services: earth, Enterprise Messaging: email-multiple, Event Feed: rss,
      Infrastructure Services: server-network, Interservice Communication: swap-horizontal-bold,
      Load Balancing & Routing: scale-balance, Microservices Mesh: hexagon-multiple, Mobile Backend: cellphone-link,
      Mobile Provider Network: radio-tower, Monitoring: gauge, Monitoring & Logging: text-box-search,
      Peer Services: account-multiple, Service Discovery & Configuration: compass,
      Transformation & Connectivity: power-plug`,
    ],
  },
  {
    name: 'Management',
    folder: 'management',
    colour: '#8e6a00',
    rows: [
      `Alert Notification: bell-alert, API Management: api, Cloud Management: cloud-cog,
      Cluster Management: hexagon-multiple, Content Management: file-document-edit, Data Services: database-cog,
      Device Management: cellphone-cog, Information Governance: scale-balance`,
      ['IT Service Management: headset', SIDE, SIDE, { words: 'it service management information technology' }],
      `Management: clipboard-list, Monitoring & Metrics: chart-line, Process Management: sitemap,
      Provider Cloud Portal Service: monitor-dashboard, Push Notifications: cellphone-message,
      Service Management Tools: tools`,
    ],
  },
  {
    name: 'Miscellaneous',
    operation: 'Misc',
    folder: 'miscellaneous',
    colour: GREY,
    rows: [
      'Bluemix: layers-triple, Cloudant: database-sync, Cognitive Services: brain, IBM Containers: cube-outline',
      ['IBM Public Cloud: cloud', SIDE, CLOUD_HEIGHT],
      ['IoT Cloud: cloud/access-point-network', SIDE, CLOUD_HEIGHT, { words: 'iot cloud internet of things' }],
      `Microservices Application: hexagon-multiple, Object Storage: archive, Offline Capabilities: wifi-off,
      Openwhisk: lambda`,
      ['Peer Cloud: cloud/account-multiple', SIDE, CLOUD_HEIGHT],
      'Retrieve Rank: sort-descending, Scalable: arrow-expand-all, Text to Speech: account-voice',
    ],
  },
  {
    name: 'Security',
    folder: 'security',
    colour: '#da1e28',
    rows: [
      `API Security: api, Blockchain Security Service: link-lock, Data Security: database-lock, Firewall: wall-fire,
      Gateway: gate`,
      ['Governance, Risk & Compliance: scale-balance', SIDE, SIDE],
      `Identity & Access Management: account-key, Identity Provider: card-account-details,
      Infrastructure Security: server-security, Physical Security: cctv, Security Monitoring & Intelligence: shield-search,
      Security Services: shield-check, Trustend Computing: chip`,
      ['VPN: tunnel', SIDE, SIDE, { words: 'vpn virtual private network' }],
    ],
  },
  {
    name: 'Social',
    folder: 'social',
    colour: '#d02670',
    rows: [
      `Communities: account-group, File Sync: folder-sync, Live Collaboration: video-account, Messaging: message-text,
      Networking: share-variant`,
    ],
  },
  {
    name: 'Users',
    folder: 'users',
    colour: '#4277bb',
    rows: [
      `Browser: web, Device: cellphone, Integrated Digital Experiences: monitor-cellphone, Physical Entity: cube,
      Sensor: motion-sensor, User: account`,
    ],
  },
  {
    name: 'VPC',
    folder: 'vpc',
    colour: BLUE,
    rows: [
      `Virtual Private Cloud: cloud-lock, IBM Cloud: cloud, Cloud Services: cloud-cog, Enterprise: office-building,
      Enterprise 2: domain, Classic Infrastructure: server-network, Marketplace: storefront, Internet: earth,
      Internet Services: web, Internet Services 2: cloud-search`,
      ...paint(
        GREEN,
        'Instance: chip, Bare Metal Server: server, Power Instance: lightning-bolt, Image: disc, Image Service: image-multiple',
      ),
      ...paint(PURPLE, 'Block Storage: harddisk, Object Storage: archive'),
      `Subnet: lan, Public Gateway: gate-open, Floating IP: ip, Load Balancer: scale-balance,
      Load Balancer Listener: ear-hearing, Load Balancer Pool: server-plus, Router: router-network, Bridge: bridge,
      Direct Link: ethernet-cable, Transit Gateway: transit-connection-variant, Gateway Appliance: router,
      VPN: tunnel, VPN Connection: vpn, VPN Gateway: gate, VPN Policy: file-lock`,
      ...paint(
        '#da1e28',
        'Firewall: wall-fire, ACL Rules: format-list-checks, Rules: clipboard-list, Security Group Rules: shield-lock, Key: key',
      ),
      ...paint(
        GREY,
        `Cloud Tag: cloud-outline, VPC Tag: cloud-lock-outline, Region Tag: flag, Zone Tag: map-marker, Subnet Tag: lock,
        Subnet Tag 2: lock-open-variant, Public Tag: earth-box, Enterprise Tag: office-building-outline,
        Classic Infrastructure Tag: server-outline`,
      ),
    ],
  },
];

/** "Build & Test" is "build_test.svg"; in the newest category, "Floating IP" is "FloatingIP.svg". */
const getFile = ({ folder }: Category, title: string): string =>
  folder === 'vpc' ? `${title.replaceAll(' ', '')}.svg` : `${toStencilName(title)}.svg`;

/**
 * The spread comes first, so that the cleaned words replace those of the entry. Each run of
 * characters other than a to z and digits becomes one space, and the ends are trimmed: "build &
 * test" gives "build test", and an empty text stays empty. Capitals would be lost as well, so
 * words must be in lower case before this step. The file follows the rule of the folder: in "vpc"
 * just the spaces go, which makes "Internet Services 2" "InternetServices2.svg", while the other
 * folders use toStencilName.
 */
export const readCategory = (category: Category): PictureEntry[] =>
  readPictureRows(category.rows, SIDE).map(entry => ({
    ...entry,
    file: getFile(category, entry.title),
    words: entry.words.replace(/[^a-z0-9]+/g, ' ').trim(),
  }));
