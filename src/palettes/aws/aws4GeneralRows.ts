/*
 * Holds the icons, illustrations and frames that belong to no service, as plain data that both AWS
 * families read. The palette modules turn the general resources and the groups into entries
 * themselves, while the illustrations reach them through createIllustrations. A change here
 * therefore shows in both families.
 */
import type { Row } from './rows';

/** Things around the services: people, devices, places. */
export const generalResources: readonly Row[] = [
  'User, Users, Authenticated User, Client, Mobile Client, Internet, Internet Alternative',
  'AWS Cloud, Management Console, Marketplace, Office Building, Corporate Data Center, Traditional Server, Servers',
  'Generic Database, Disk, Tape Storage, Cold Storage, Firewall',
  ['SSL Padlock', { words: 'ssl padlock lock' }],
  'SAML Token, Credentials, Generic Application, Source Code, Git Repository, JSON Script, Programming Language, SDK',
  'Toolkit, Document, Documents, Folder, Folders, Logs, Metrics, Data Table, Data Stream, Multimedia, Camera, Chat, Forums',
  'Alert, Question',
  ['Settings Gear', { name: 'gear' }],
  'Recover, Calendar, Magnifying Glass, Globe',
];

/**
 * The title 'office building' with height 71 gets the name `illustration_office_building` and the
 * size 100 by 71. Only the first space is replaced, so a title of three words would leave a space
 * in the name.
 */
const illustration = (title: string, height: number, words = title): Row => [
  title,
  { name: `illustration_${title.replace(' ', '_')}`, words, size: [100, height] },
];

export const illustrations: readonly Row[] = [
  illustration('users', 100),
  illustration('notification', 81, 'users'),
  illustration('devices', 73),
  illustration('desktop', 91),
  illustration('office building', 71),
];

/** A frame around what belongs together. */
export interface Group {
  /**
   * Serves as the label and, through getName, as the end of the icon's `group_` name, so new
   * wording also asks for another icon unless the frame is plain.
   */
  title: string;
  /** The colour of the group's lines, icon and label. */
  colour: string;
  dashed?: boolean;
  /**
   * Without it createGroup writes `fillColor=none`. A fill that the caller passes wins over this
   * one.
   */
  fill?: string;
  /** The icon stands above the middle of the upper edge. */
  centred?: boolean;
  /** Frames without an icon. */
  plain?: boolean;
}

/**
 * The colours and fills count only where createGroup gets none from its caller; the family with
 * light and dark frames passes its own for the whole list. The other fields work in both.
 */
export const groups: readonly Group[] = [
  { title: 'AWS Cloud', colour: '#232F3E' },
  { title: 'AWS Account', colour: '#CD2264' },
  { title: 'Region', colour: '#147EBA', dashed: true },
  { title: 'Availability Zone', colour: '#147EBA', dashed: true, plain: true },
  { title: 'VPC', colour: '#8C4FFF' },
  { title: 'Public Subnet', colour: '#7AA116', fill: '#F2F6E8' },
  { title: 'Private Subnet', colour: '#147EBA', fill: '#E6F2F8' },
  { title: 'Security Group', colour: '#DD3522', plain: true },
  { title: 'Auto Scaling Group', colour: '#D86613', dashed: true, centred: true },
  { title: 'EC2 Instance Contents', colour: '#D86613' },
  { title: 'Spot Fleet', colour: '#D86613' },
  { title: 'Elastic Beanstalk Container', colour: '#D86613' },
  { title: 'Step Functions Workflow', colour: '#CD2264' },
  { title: 'IoT Greengrass Deployment', colour: '#7AA116' },
  { title: 'Server Contents', colour: '#5A6C86' },
  { title: 'Corporate Data Center', colour: '#5A6C86' },
  { title: 'Generic Group', colour: '#5A6C86', dashed: true, plain: true },
];
