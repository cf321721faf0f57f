/*
 * Holds the rows of the flat icon palettes and the rule that finds the stencil for each. The title
 * decides: an entry whose file ends in ".svg" gets the set of its category plus its title in lower
 * case with underscores, so "Plug and Play" in the enterprise set becomes
 * enterprise.plug_and_play. Another file is taken as the finished stencil name, which lets a
 * category borrow from a different set. Changing a title in a row therefore also changes the shape
 * that is drawn, while the name of an ".svg" picture does not reach the style of the cell.
 */
import type { PictureEntry, PictureRow } from '../parts/pictureRows';

/** Plain icons for what stands in a company's own rooms, which take the colours of the cell. */
interface FlatCategory {
  /** In the id of the palette. */
  name: string;
  /**
   * Shown after the prefix "CAE / ". Unlike the titles in the rows, it has no part in the name of
   * a stencil, so it can be reworded freely.
   */
  title: string;
  /** In the name of the operation. */
  operation: string;
  /** Search words of all entries. */
  words: string;
  /** The set of the stencils. */
  set: string;
  /**
   * Becomes the fillColor of each cell in the category, as the stencils are drawn without a
   * stroke.
   */
  colour: string;
  /** A file is the stencil of another set. */
  rows: readonly PictureRow[];
}

/** The set of an entry and its name there: "intune.app_catalog". */
export const getStencil = ({ set }: FlatCategory, { file, title }: PictureEntry): string =>
  file.endsWith('.svg') ? `${set}.${title.toLowerCase().replaceAll(' ', '_')}` : file;

/**
 * A row is either a string with many entries, split by commas with a colon between title and
 * picture, or a tuple for one entry with its own size, such as 38 by 50 for Database Server. The
 * last member of a tuple can override the file: Central Administration Site has no stencil name
 * derived from its title but uses enterprise.database_server. The set has to fit the titles below
 * it, since both make up the name. In the System Center category the name contains a space and the
 * operation does not, so neither can be copied from the other.
 */
export const flatCategories: readonly FlatCategory[] = [
  {
    name: 'EnterpriseFlat',
    title: 'Enterprise (flat)',
    operation: 'EnterpriseFlat',
    words: 'ms microsoft cloud enterprise',
    set: 'enterprise',
    colour: '#00188D',
    rows: [
      `Application Server: application-cog, Backup Local: backup-restore, Backup Online: cloud-upload, Calendar: calendar-month,
      Certificate: certificate, Client Application: application, Cloud: cloud, Cluster Server: hexagon-multiple,
      Code File: file-code, Connectors: power-plug, Database: database, Database Cube: cube-outline, Database Mirror 1: database-arrow-right,
      Database Mirror 2: database-arrow-left, Database Partition: database-settings, Database Synchronization: database-sync`,
      ['Database Server: server', 38, 50],
      `Device: tablet-cellphone, Document: file-document, Domain Controller: domain, Enterprise Building: office-building,
      File General: file, Filter: filter, Firewall: wall-fire, Folder: folder, Gateway: gate, Generic Code: code-tags,
      Import Generic: import, Internet: earth, Laptop Computer: laptop, Load Balancer: scale-balance, Load Testing: speedometer,
      Lock: lock, Lock Unlocked: lock-open-variant, Mail: email, Mail Server: email-fast, Management Console: console,
      Messages: message-text, Mobile Phone: cellphone, Monitor: monitor, Monitor Running Apps: monitor-dashboard,
      Network Card: expansion-card, Performance: chart-line, Performance Monitor: gauge, Phone: phone, Plug and Play: usb,
      Protocol Stack: layers-triple, Queue General: tray-full, Remote Desktop: remote-desktop, Router: router-network,
      Script File: script-text, Server Directory: server-security, Server Farm: server-network, Server Generic: desktop-tower,
      Settings: cog, Shared Folder: folder-account, Smartcard: smart-card, Storage: harddisk, Support: lifebuoy, Table: table,
      Tablet Computer: tablet, Tool: wrench, Tunnel: tunnel, User Permissions: account-key, Users: account-group,
      Video: video, Virtual Machine: monitor-shimmer, Web: web, Web Server: server-plus, Wireless Connection: wifi, Workstation Client: desktop-classic, XML Web Service: xml`,
    ],
  },
  {
    name: 'IntuneFlat',
    title: 'Intune (flat)',
    operation: 'IntuneFlat',
    words: 'ms microsoft cloud enterprise intune',
    set: 'intune',
    colour: '#008272',
    rows: [
      `Account Portal: account-box, Administrator: account-tie, App Catalog: apps, Certificates: certificate,
      Company Portal: office-building, Conditional Access: shield-lock, Device Group: monitor-cellphone, Device Wipe: cellphone-remove,
      Devices: tablet-cellphone, Enrollment: cellphone-check, Exchange Connector: email-sync, Managed Browser: web,
      Mobile Applications: cellphone-link, Policy: clipboard-check, Reports: file-chart, Software Update: update, Team: account-group,
      VPN: vpn, Windows Device: microsoft-windows`,
    ],
  },
  {
    name: 'OMSFlat',
    title: 'OMS (flat)',
    operation: 'OMSFlat',
    words: 'ms microsoft cloud enterprise oms operations management suite',
    set: 'oms',
    colour: '#0072C6',
    rows: [
      `AD Assessment: clipboard-account, AD Replication Status: sync, Alert Management: bell-alert, Antimalware: bug-check,
      Application Insights: lightbulb-on, Automation: cogs, Azure Networking: lan, Backup: backup-restore, Capacity: gauge,
      Change Tracking: file-compare, Containers: package-variant, Heartbeat: heart-pulse, IT Service Management: lifebuoy,
      Key Vault: key, Log Search: text-box-search, Overview: view-dashboard, Security and Audit: shield-check, Service Map: map,
      Site Recovery: cloud-sync, SQL Assessment: database-check, System Update Assessment: update, Upgrade Readiness: arrow-up-bold-circle,
      Wire Data: transit-connection-variant`,
    ],
  },
  {
    name: 'System CenterFlat',
    title: 'System Center (flat)',
    operation: 'SystemCenterFlat',
    words: 'ms microsoft cloud enterprise system center',
    set: 'system_center',
    colour: '#515151',
    rows: [
      ['Admin Console: monitor-dashboard', 50, 36],
      ['Central Administration Site: server', 38, 50, { file: 'enterprise.database_server' }],
      ['Central Administration Site SQL: database', 38, 50],
      ['Cloud Distribution Point: cloud-upload', 46, 50],
      ['Distribution Point: share-variant', 44, 50],
      ['Management Point: server-network', 48, 50],
      ['Primary Site: office-building', 38, 50],
      ['Roles: account-key', 42, 50],
      ['Secondary Site: home-city', 41, 50],
      ['Software Update Point: package-down', 50, 43],
    ],
  },
];
