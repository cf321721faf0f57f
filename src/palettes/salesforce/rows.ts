/** The icons of products, of what they stand on and of industries. Those in one palette are different. */

export interface Category {
  /**
   * Serves as the palette's name, as part of its title and operation, and in lower case as a
   * search tag of each icon. It has to fit into an operation's name, so it is a single word.
   */
  name: string;
  /**
   * Fills each icon of the category, since it becomes the fillColor of their styles.
   */
  colour: string;
  /** Titles with their icons. */
  icons: string;
}

/** The side of an icon. */
export const SIDE = 60;

/**
 * The order here is the order of the palettes. In the icons, a colon parts a title from its icon
 * and a comma parts one pair from the next, so Field Service: truck-delivery is one pair. Titles
 * may have spaces, but none contains a comma or a colon, as these would be mistaken for
 * separators. A line ends with the comma after a pair.
 */
export const categories: readonly Category[] = [
  {
    name: 'Product',
    colour: '#0D9DDA',
    icons: `Sales: chart-line, Service: headset, Marketing: bullhorn, Commerce: cart, Experience: monitor-cellphone,
    Community: account-group, Analytics: chart-pie, Integration: transit-connection-variant, Platform: layers-triple,
    Data Cloud: database-sync, Revenue: cash-multiple, Field Service: truck-delivery, Digital Engagement: message-text,
    Partner Relationship Management: handshake, Loyalty Management: gift, Order Management: clipboard-list,
    Messaging: chat, Documents: file-document-edit, Sustainability: leaf, Customer 360: account-circle, Learning: school`,
  },
  {
    name: 'Platform',
    colour: '#032D60',
    icons: `Artificial Intelligence: brain, Bots: robot, Automation: cogs, Workflow: sitemap, Approvals: check-decagram,
    App Builder: puzzle, Code: code-braces, Functions: lambda, APIs: api, Events: lightning-bolt, Objects: cube-outline,
    Files: folder-multiple, Search: magnify, Mobile: cellphone, Identity: card-account-details, Shield: shield-check,
    Encryption: lock, Event Monitoring: monitor-eye, Audit Trail: clipboard-text-clock, Sandbox: flask,
    DevOps Center: infinity, Marketplace: storefront, Privacy Center: eye-off, Backup: backup-restore`,
  },
  {
    name: 'Industry',
    colour: '#9050E9',
    icons: `Automotive: car, Communications: radio-tower, Construction: crane, Consumer Goods: basket, Education: school,
    Energy and Utilities: transmission-tower, Engineering: hard-hat, Financial Services: bank, Government: town-hall,
    Healthcare: hospital-building, Insurance: umbrella, Life Sciences: dna, Manufacturing: factory, Media: movie-open,
    Nonprofit: hand-heart, Professional Services: briefcase, Public Safety: police-badge, Real Estate: home-city,
    Retail: shopping, Technology: chip, Transportation: train, Travel and Hospitality: airplane`,
  },
];
