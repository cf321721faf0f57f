/*
 * Holds the icons of one palette as data: a set name, a colour, a side length and a string of
 * titles with their icons, which validatedDesign.ts hands to createIcons.
 */
import type { IconSet } from './iconSet.ts';

/**
 * Each entry is a title, a colon with a space, and an icon, as in "Disk: harddisk"; a comma with a
 * space or a line break parts it from the next. Titles therefore hold neither of these separators.
 * The colon in "drawn:routing" has no space after it, so it belongs to the icon and doesn't end
 * the title.
 */
export const validatedDesign: IconSet = {
  set: 'vvd',
  colour: '#066a90',
  side: 50,
  icons: `Administrator: account-cog, Business Continuity: infinity, Cloud Computing: cloud-cog, Cluster: hexagon-multiple, Collector: inbox-arrow-down, Configuration: tune-vertical,
  CPU: chip, Data Center: office-building, Datastore: database, Desktop: desktop-tower-monitor, Disk: harddisk, Document: file-document, Domain: domain, Edge Gateway: gate, Email: email, Ethernet Port: ethernet, External Network: earth,
  Firewall: wall-fire, Host: server, Host Group: server-network, Hybrid Cloud: cloud-sync, Identity Manager: badge-account, Infrastructure: layers-triple, Key: key, Laptop: laptop, Load Balancer: scale-balance, Logical Firewall: wall, Logical Router: drawn:routing,
  Logical Switch: drawn:switching, Machine Image: content-copy, Management Cluster: shield-crown, Memory: memory, Monitoring: monitor-eye, NSX Controller: state-machine, NSX Edge: login-variant, NSX Manager: view-dashboard, Network Pool: lan, Object Storage: bucket, Operations Manager: chart-line,
  Orchestrator: sitemap, Organization: account-group, Physical Storage: nas, Platform Services Controller: cogs, Policy: shield-check, Private Cloud: cloud-lock, Process: arrow-decision, Public Cloud: cloud, Recovery Site: backup-restore, Replication: database-sync, Resource Pool: chart-pie, Router: router-network,
  Security Group: shield-account, Service Catalogue: clipboard-list, Site: map-marker, SSD: sd, Switch: switch, Template: file-table-box, Tenant: account-key, Time Server: clock, User: account, vApp: apps, vCenter Server: monitor-dashboard, Virtual Appliance: application-cog, Virtual Machine: monitor,
  Virtual Machines: monitor-multiple, Virtual Private Network: vpn, Virtual SAN: database-cog, VM Template: monitor-star, Web Browser: web, Workload: package-variant`,
};
