/** The icons for backups and what they protect. Names that stand side by side have different icons. */

export interface Category {
  /** In the id of the palette and for users. */
  name: string;
  /** In the name of the operation, where it isn't the name without blanks. */
  operation?: string;
  /** The stencil set below the folder of the vendor. */
  set: 'veeam' | 'veeam2' | '2d' | '3d';
  /**
   * The fill of the category's icons, unless an icon's title is a key of `stateColours`. In Users
   * and Status, which is slate, Success therefore turns green and Error red, while User and
   * Disabled keep the slate. It is written into a style as it stands, so it must be a colour value
   * without a semicolon.
   */
  colour: string;
  /** Titles with their icons. */
  icons: string;
}

/**
 * Has two roles: the fill of several categories and the colour of the states Success, Running and
 * Online. Changing it alters both, so a new look for the categories alone needs a constant of its
 * own. In a green category such a state wouldn't stand out from its neighbours.
 */
const GREEN = '#00B336';
/**
 * The neutral fill of categories, which no state uses. Titles in a slate category that
 * `stateColours` doesn't list stay in it, such as Disabled, Locked and Unlocked.
 */
const SLATE = '#54738E';
/**
 * Serves as a category fill, for Software and VMs and Tape, and also as the colour of Information
 * and Question.
 */
const BLUE = '#2F7FC1';
/**
 * Used for the two Storage categories, the older and the newer, and for no state.
 */
const VIOLET = '#6C5FC7';
/**
 * Reserved for states: no category has it as its fill, so an amber icon tells of Warning, Paused
 * or Waiting.
 */
const AMBER = '#D98300';
/**
 * Reserved for states like AMBER. The lookup takes the whole title, so Stopped is red, but VM
 * Stopped in VMs and Tape isn't a key and keeps the blue of its category.
 */
const RED = '#E0322F';

/** What tells of a state has the colour of that, whatever its category. */
export const stateColours: Readonly<Record<string, string>> = {
  Success: GREEN,
  Running: GREEN,
  Online: GREEN,
  Warning: AMBER,
  Paused: AMBER,
  Waiting: AMBER,
  Error: RED,
  Stopped: RED,
  Offline: RED,
  Information: BLUE,
  Question: BLUE,
};

/**
 * Width and height of an icon from any set other than '3d', so it holds for '2d', 'veeam' and
 * 'veeam2' alike. Icons are square because the one number is used for both sides, and their style
 * keeps that ratio with aspect=fixed.
 */
export const FLAT_SIDE = 48;
/**
 * Width and height for the set '3d'. As `solids` is the one category with that set, its icons are
 * the ones that come out larger, at 64 instead of 48.
 */
export const CUBE_SIDE = 64;

/**
 * Stands alone because both libraries use it: it closes `newerCategories`, while the older library
 * adds it separately in order to attach a reference to the newer one. Putting it into
 * `olderCategories` as well would create that palette twice. The name goes into several
 * identifiers, giving addVeeam3DPalette, addVeeam23DPalette and the library name veeam23D, so
 * renaming it changes all three. In `icons` each title is followed by a colon and its icon, with
 * commas between the pairs; the line breaks are part of the string.
 */
export const solids: Category = {
  name: '3D',
  set: '3d',
  colour: GREEN,
  icons: `Backup Server: backup-restore, Backup Proxy: transit-connection-variant, Backup Repository: archive,
  Tape Server: cassette, Gateway Server: gate, WAN Accelerator: speedometer, Enterprise Manager: view-dashboard,
  Virtual Machine: monitor, Hypervisor Host: monitor-multiple, Physical Server: server, Storage Array: harddisk,
  Datastore: database, Switch: switch, Firewall: wall-fire, Cloud Gateway: cloud, Mail Server: email,
  Web Server: web, File Server: folder, Workstation: desktop-tower, Virtual Lab: flask`,
};

/**
 * The order here is the order in which the palettes are created, and 3D is added after them. Where
 * `operation` is missing, the name without its blanks is used, so Data Center needs none. Backup
 * and Replication has one, since its name would otherwise give addVeeamBackupandReplicationPalette
 * instead of addVeeamBackupReplicationPalette. Names and operations have to stay unique within the
 * list, or two palettes would share an operation. The categories mix the sets '2d' and 'veeam',
 * which changes the shape names but not the size of 48.
 */
export const olderCategories: readonly Category[] = [
  {
    name: 'Data Center',
    set: '2d',
    colour: SLATE,
    icons: `Data Center: office-building, Remote Site: home-city, Server: server, Rack: server-network,
    Hypervisor Host: monitor-multiple, Host Cluster: hexagon-multiple, Management Server: server-security,
    Resource Pool: layers-triple, Network: lan, Switch: switch, Router: router, Firewall: wall-fire, Load Balancer: scale-balance,
    Internet: earth, Cloud: cloud, Workstation: desktop-tower-monitor, Laptop: laptop, Printer: printer`,
  },
  {
    name: 'Miscellaneous',
    operation: 'Misc',
    set: '2d',
    colour: SLATE,
    icons: `Calendar: calendar-month, Clock: clock, Email: email, Folder: folder, File: file, Log: text-box-outline,
    Report: chart-box, Script: script-text, Gear: cog, Key: key, Lock: lock, Certificate: certificate, Link: link,
    Search: magnify, Filter: filter, Power: power, Refresh: refresh, Tag: tag`,
  },
  {
    name: 'Software',
    set: '2d',
    colour: BLUE,
    icons: `Application: application, Database Server: database, Directory Service: folder-account, Mail Server: email-multiple,
    Web Server: web, File Server: folder-network, Collaboration Server: account-group, Command Shell: console,
    Operating System: desktop-classic, Linux: linux, Windows: microsoft-windows, Mac: apple, Kubernetes: kubernetes,
    MySQL: brand:mysql, PostgreSQL: brand:postgresql, MongoDB: brand:mongodb, SAP: brand:sap`,
  },
  {
    name: 'Storage',
    set: '2d',
    colour: VIOLET,
    icons: `Disk: harddisk, Disk Array: server, Datastore: database, Network Storage: nas, Storage Network: lan,
    Volume: chart-donut, Snapshot: camera, Deduplicating Storage: content-duplicate, Object Storage: bucket,
    Cloud Storage: cloud-upload, Flash Memory: lightning-bolt-circle, USB Drive: usb-flash-drive, Optical Disc: disc`,
  },
  {
    name: 'Users and Status',
    operation: 'UsersStatus',
    set: '2d',
    colour: SLATE,
    icons: `User: account, Users: account-group, Administrator: account-tie, Backup Operator: account-cog,
    Service Provider: account-network, Tenant: account-key, Success: check-circle, Warning: alert, Error: close-circle,
    Information: information, Question: help-circle, Running: play-circle, Paused: pause-circle, Stopped: stop-circle,
    Waiting: timer-sand, Disabled: cancel`,
  },
  {
    name: 'VAS Components',
    set: 'veeam',
    colour: GREEN,
    icons: `Backup Server: backup-restore, Backup Proxy: transit-connection-variant, Backup Repository: archive,
    Scale-Out Repository: archive-plus, Cloud Repository: cloud-lock, Mount Server: folder-open, Gateway Server: gate,
    WAN Accelerator: speedometer, Tape Server: cassette, Log Shipping Server: truck-fast, Enterprise Manager: view-dashboard,
    Monitoring Server: monitor-eye, Reporter: chart-box, Business View: eye, Configuration Database: database-cog`,
  },
  {
    name: 'Backup and Replication',
    operation: 'BackupReplication',
    set: 'veeam',
    colour: GREEN,
    icons: `Backup Job: calendar-clock, Backup Copy Job: content-copy, Replication Job: content-duplicate,
    Full Backup: circle-slice-8, Incremental Backup: circle-slice-3, Synthetic Full Backup: layers-triple,
    Instant Recovery: lightning-bolt, Restore: restore, File Restore: file-restore, Failover: arrow-right-bold-circle,
    Failback: arrow-left-bold-circle, Verified Backup: shield-check, Virtual Lab: flask, Application Group: apps,
    Encrypted Backup: lock, Retention Policy: timer-sand`,
  },
  {
    name: 'Products',
    set: 'veeam',
    colour: GREEN,
    icons: `Veeam: brand:veeam, Backup & Replication: backup-restore, Veeam ONE: gauge, Availability Suite: shield-half-full,
    Backup for Microsoft 365: microsoft-office, Backup for Public Clouds: cloud-sync, Agent for Windows: microsoft-windows,
    Agent for Linux: linux, Agent for Mac: apple, Cloud Connect: cloud-arrow-up, Service Provider Console: monitor-dashboard,
    Recovery Orchestrator: sitemap, Kubernetes Backup: kubernetes`,
  },
  {
    name: 'VMs and Tape',
    operation: 'VMsTape',
    set: '2d',
    colour: BLUE,
    icons: `Virtual Machine: monitor, VM Running: monitor-star, VM Stopped: monitor-off, VM Protected: monitor-lock,
    VM Template: file-document-outline, VM Replica: monitor-multiple, VM Snapshot: monitor-screenshot, Virtual Disk: harddisk,
    Virtual Network: lan, Container: cube-outline, Tape: cassette, Tape Library: bookshelf, Tape Drive: tape-drive,
    Media Pool: tray-full, Tape Vault: safe`,
  },
];

/**
 * Data Center, Software and Storage also occur in `olderCategories`. They don't clash, because the
 * prefix differs: addVeeam2DataCenterPalette here, addVeeamDataCenterPalette there. States shows
 * how the colours combine: its fill is slate, yet Success, Running and Online come out green,
 * Warning, Paused and Waiting amber, Error, Stopped and Offline red, and Information blue. Just
 * Disabled, Locked and Unlocked keep the slate. All the categories written out here use the set
 * 'veeam2' and a side of 48; `solids` at the end brings its own set and a side of 64.
 */
export const newerCategories: readonly Category[] = [
  {
    name: 'Auxiliary',
    set: 'veeam2',
    colour: SLATE,
    icons: `Arrow Down: arrow-down-bold, Arrow Left: arrow-left-bold, Arrow Right: arrow-right-bold, Arrow Up: arrow-up-bold,
    Add: plus-circle, Remove: minus-circle, Sync: sync, Download: download, Upload: upload, Attachment: paperclip,
    Comment: comment-text, Flag: flag, Pin: map-marker, Star: star`,
  },
  {
    name: 'Data Center',
    set: 'veeam2',
    colour: SLATE,
    icons: `Data Center: office-building, Server Room: server-network, Physical Server: server, Hypervisor: monitor-multiple,
    Cluster: hexagon-multiple, Virtual Machine: monitor, Network Switch: switch, Router: router, Firewall: wall-fire,
    Wireless Network: wifi, Workstation: desktop-tower-monitor, Laptop: laptop, Mobile Device: cellphone, Cloud: cloud,
    Public Cloud: cloud-outline, Private Cloud: cloud-lock`,
  },
  {
    name: 'Features',
    set: 'veeam2',
    colour: GREEN,
    icons: `Backup: backup-restore, Replication: content-duplicate, Instant Recovery: lightning-bolt, Immutability: lock,
    Malware Detection: virus, Ransomware Protection: shield-lock, Encryption: key, Deduplication: set-merge,
    Compression: zip-box, Continuous Protection: infinity, Backup Verification: shield-check, Archive Tier: snowflake,
    Capacity Tier: cloud-upload, Performance Tier: speedometer, Scheduling: calendar-clock, Reporting: chart-box`,
  },
  {
    name: 'General',
    set: 'veeam2',
    colour: SLATE,
    icons: `User: account, Users: account-group, Administrator: account-tie, Company: domain, Globe: earth, Email: email,
    Calendar: calendar-month, Clock: clock, Document: file-document, Folder: folder, Settings: cog, Search: magnify,
    Notification: bell, License: license, Support: lifebuoy`,
  },
  {
    name: 'Products and Components',
    operation: 'ProductsComponents',
    set: 'veeam2',
    colour: GREEN,
    icons: `Veeam: brand:veeam, Data Platform: layers-triple, Backup Server: server-security, Backup Proxy: transit-connection-variant,
    Backup Repository: archive, Hardened Repository: archive-lock, Scale-Out Repository: archive-plus,
    Object Storage Repository: bucket, Gateway Server: gate, WAN Accelerator: speedometer, Tape Server: cassette,
    Cloud Gateway: cloud-arrow-up, Enterprise Manager: view-dashboard, Monitoring Server: monitor-eye,
    Recovery Orchestrator: sitemap, Backup Agent: robot`,
  },
  {
    name: 'Software',
    set: 'veeam2',
    colour: BLUE,
    icons: `Application: application, Database: database, Directory Service: folder-account, Mail Server: email-multiple,
    Web Server: web, Windows: microsoft-windows, Linux: linux, macOS: apple, Kubernetes: kubernetes, Docker: brand:docker,
    OpenShift: brand:redhatopenshift, VMware: brand:vmware, Nutanix: brand:nutanix, Proxmox: brand:proxmox,
    PostgreSQL: brand:postgresql, MySQL: brand:mysql, MongoDB: brand:mongodb, SAP: brand:sap`,
  },
  {
    name: 'States',
    set: 'veeam2',
    colour: SLATE,
    icons: `Success: check-circle, Warning: alert, Error: close-circle, Information: information, Running: play-circle,
    Paused: pause-circle, Stopped: stop-circle, Waiting: timer-sand, Disabled: cancel, Locked: lock, Unlocked: lock-open-variant,
    Offline: power-plug-off, Online: power-plug`,
  },
  {
    name: 'Storage',
    set: 'veeam2',
    colour: VIOLET,
    icons: `Disk: harddisk, Disk Array: server, Network Storage: nas, Storage Network: lan, Datastore: database,
    Volume: chart-donut, Snapshot: camera, Object Storage: bucket, Cloud Storage: cloud-upload, Flash Storage: flash,
    Tape: cassette, Tape Library: bookshelf, USB Drive: usb-flash-drive, File Share: folder-network`,
  },
  solids,
];
