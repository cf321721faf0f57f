import type { IconPalette } from './iconSet.ts';

const GREY = '#505050';
const BLUE = '#2072b8';
const GREEN = '#2e8b57';
const RED = '#c0392b';

const palette = (name: string, colour: string, icons: string, form: IconPalette['form'] = 'glyph'): IconPalette => ({
  name,
  set: `office/${name.toLowerCase()}`,
  colour,
  icons,
  side: 56,
  form,
});

export const officePalettes: readonly IconPalette[] = [
  palette(
    'Clouds',
    BLUE,
    `Cloud: cloud, Private Cloud: cloud-lock, Public Cloud: cloud-outline, Internet: earth, Cloud Services: cloud-cog, Cloud Upload: cloud-upload,
    Cloud Download: cloud-download, Cloud Search: cloud-search, Synchronized Cloud: cloud-sync, Cloud Storage: database, Cloud Disaster: cloud-alert,
    Cloud Approved: cloud-check, Cloud Offline: cloud-off-outline, Cloud Printing: cloud-print, Cloud Key: cloud-key, Hybrid Cloud: cloud-tags`,
  ),
  palette(
    'Communications',
    GREEN,
    `Email: email, Open Email: email-open, Chat: chat, Call: phone, Outgoing Call: phone-outgoing, Incoming Call: phone-incoming, Conference: account-voice,
    Video Call: video, Voicemail: voicemail, Fax: fax, Instant Message: message-text, Meeting: forum, Missed Call: phone-missed, Notification: bell, Presence: account-check,
    Letter: mailbox, Attachment: paperclip, Announcement: bullhorn, Screen Sharing: monitor-share, Shared Calendar: calendar-account, Contacts: contacts, Web Conference: webcam`,
  ),
  palette(
    'Concepts',
    GREY,
    `Document: file-document, Folder: folder, Book: book-open-variant, Calendar: calendar-month, Clock: clock, Chart: chart-bar, Pie Chart: chart-pie, Spreadsheet: table-large, Presentation: presentation, Checklist: clipboard-check,
    Cogwheel: cog, Idea: lightbulb, Search: magnify, Link: link, Connection: connection, Backup: backup-restore, Download: download, Upload: upload, Synchronize: sync, Filter: filter, Globe: web, Help: help-circle, Information: information,
    Warning: alert, Error: close-circle, Success: check-circle, Start Page: home, Package: package-variant, Power: power, Script: script-text, Tag: tag, Trash: delete, Workflow: sitemap, Target: target, Money: cash-multiple, Handshake: handshake`,
  ),
  palette(
    'Databases',
    BLUE,
    `Database: database, Database Server: database-cog, Database Cluster: database-plus, Database Availability Group: database-check, Protected Database: database-lock, Database Query: database-search, Database Backup: database-export, Database Import: database-import,
    Replication: database-sync, Database Migration: database-arrow-right, Offline Database: database-off, Database Error: database-alert, Table: table-large, Data Cube: cube-outline, Database Settings: database-settings, Data Warehouse: warehouse`,
  ),
  palette(
    'Devices',
    GREY,
    `Laptop: laptop, Workstation: desktop-tower-monitor, Monitor: monitor, Tablet: tablet, Mobile Phone: cellphone, Desk Phone: deskphone, Headset: headset, Printer: printer, Scanner: scanner, Copier: fax, Projector: projector, Webcam: webcam, Video Camera: video,
    Keyboard: keyboard, Computer Mouse: mouse, Speaker: speaker, Microphone: microphone, Hard Disk: harddisk, USB Drive: usb-flash-drive, Memory Card: sd, Optical Disc: disc, Tape Drive: tape-drive, Network Storage: nas, Router: drawn:routing, Switch: drawn:switching, Modem: router-network,
    Access Point: access-point, Load Balancer: scale-balance, Network Card: expansion-card, Uninterruptible Power Supply: battery-charging, Television: television, Smartwatch: watch, Cable: ethernet-cable`,
  ),
  palette(
    'Security',
    RED,
    `Firewall: wall-fire, Lock: lock, Open Lock: lock-open-variant, Key: key, Shield: shield, Approved Shield: shield-check, Certificate: certificate, Credentials: badge-account, Identity: fingerprint, Password: form-textbox-password, Two-Factor Authentication: two-factor-authentication,
    Smart Card: smart-card, Security Camera: cctv, Virus: virus, Malware: bug, Hacker: incognito, Spam Filter: email-alert, Encrypted Email: email-lock, Protected Document: file-lock, Protected Folder: folder-lock, Safe: safe, Access Denied: cancel, Audit: clipboard-search, Token: key-wireless`,
  ),
  palette(
    'Servers',
    BLUE,
    `Server: server, Application Server: application, Backup Server: backup-restore, Certificate Server: certificate, Cluster Server: hexagon-multiple, Communications Server: forum, Database Server: database, Directory Server: folder-account, Domain Controller: domain, DNS Server: dns,
    Email Server: email, Exchange Server: email-sync, File Server: folder, FTP Server: folder-upload, Gateway Server: gate, Media Server: video, Monitoring Server: chart-line, Physical Host: harddisk, Print Server: printer, Proxy Server: swap-horizontal-bold, Remote Desktop Server: remote-desktop,
    Security Server: shield, Terminal Server: console, Update Server: download, Virtual Server: layers-triple, Voice Server: phone, Web Server: web, Workflow Server: sitemap`,
    'cube',
  ),
  palette(
    'Services',
    GREEN,
    `Directory Service: folder-account, Email Service: email-fast, File Sharing: folder-network, Printing Service: printer-wireless, Backup Service: backup-restore, Update Service: update, Search Service: magnify, Web Service: web, Time Service: clock, Voice Service: phone-voip, Translation: translate,
    Monitoring: monitor-eye, Reporting: chart-box, Archiving: archive, Address Book: card-account-mail, Calendar Service: calendar-sync, Payment Service: credit-card, Help Desk: face-agent, Load Balancing: scale-balance, Message Queue: tray-full, Integration: puzzle, Automation: robot`,
  ),
  palette(
    'Sites',
    GREY,
    `Office: office-building, Headquarters: domain, Branch Office: store, Home Office: home-account, Data Center: server-network, Factory: factory, Warehouse: warehouse, Shop: storefront, Bank: bank, Government: town-hall, Hospital: hospital-building, School: school, Hotel: bed, Airport: airplane-takeoff,
    Apartments: home-city, House: home, City: city, Restaurant: silverware-fork-knife, Construction Site: crane, Location: map-marker, Radio Tower: radio-tower, Library: library`,
  ),
  palette(
    'Users',
    BLUE,
    `User: account, Two Users: account-multiple, Users: account-group, Administrator: account-cog, Manager: account-tie, Mobile User: cellphone-marker, Remote User: home-account, External User: account-arrow-right, New User: account-plus, Removed User: account-remove, Blocked User: account-cancel,
    Approved User: account-check, Call Center Agent: face-agent, Student: account-school, Worker: account-hard-hat, Doctor: doctor, Teacher: human-male-board, Guest: badge-account, Organization: file-tree, Customer: account-heart, User Search: account-search, Unknown User: account-question`,
  ),
];
