/*
 * Holds the data of the AWS 2017 palettes: categories with their names, search words, colours and
 * rows of icons. A row may be a bare string of titles, a pair of titles and details, or the result
 * of a helper, and one list can mix them. What a row leaves open is filled in by the palette
 * module: the size from BLOCK, the colours from the category. The helpers and colours have to stay
 * above the list of categories, which uses them while the module loads.
 */
import type { Row } from './rows';

/** The icons of one category of services. */
export interface Category {
  /** In the id of the palette. */
  name: string;
  /** The name that users see, where it differs. */
  title?: string;
  /** In the name of the operation, where it differs. */
  operation?: string;
  /** Search words of all entries. */
  words: string;
  /** What the styles end with: the colours. */
  keys: string;
  /**
   * A bare string will do where size and colours are the usual ones: SQS under Messaging becomes a
   * yellow block of 51 by 62. Details of a pair hold for all of its titles, so the three toolkits
   * in one row of SDKs are all violet. The list may be empty, as for Groups, whose frames come
   * from the palette module.
   */
  icons: readonly Row[];
}

/** Blocks have this size where the row says nothing. Sizes are those of the drawings; palettes make them larger. */
export const BLOCK = [51, 62] as const;
/** The shorter side of the smallest block. What is smaller is a plain icon. */
export const SMALLEST_BLOCK = 45;

/**
 * Ends with a semicolon so that more keys can follow directly. The gradient is switched off in so
 * many words, which makes the result a flat colour.
 */
const fill = (colour: string): string => `fillColor=${colour};gradientColor=none;`;
/**
 * The constants are named after colours and not after categories, because several categories share
 * one and single rows borrow another: API Gateway is yellow here and stays so among the purple
 * Mobile Services.
 */
const YELLOW = fill('#D9A741');
const BLUE = fill('#2E73B8');
/**
 * Keys of a row replace those of its category as a whole. Database Migration Workflow Job
 * therefore repeats this colour, which Migration has anyway, just to add pointerEvents=1.
 */
const LIGHT_BLUE = fill('#5294CF');
const GREEN = fill('#759C3E');
const ORANGE = fill('#F58534');
/**
 * Storage has this colour, and Snowball and Import/Export bring it along into Migration.
 */
const RED = fill('#E05243');
/**
 * Pinpoint is listed twice and has this colour both times: under Messaging its row sets it, under
 * Mobile Services it comes from the category. A change in one place has to be matched in the
 * other.
 */
const PURPLE = fill('#AD688B');
/**
 * Sets the toolkits apart from the other icons of SDKs, which are green.
 */
const VIOLET = fill('#8C61A6');
const GREY = fill('#7D7C7C');
/**
 * Written out because fill always turns the gradient off. Business Productivity and Desktop and
 * App Streaming use it; in them Chime and AppStream replace it with a flat colour of their own.
 */
const DOCUMENTS = 'fillColor=#D16A28;gradientColor=#F58435;gradientDirection=north;';

/**
 * What may stand beside the titles in the pair form of a row: size, name, words and keys are used
 * below. It is derived from Row, so the two can't drift apart.
 */
type Details = Exclude<Row, string>[1];
/**
 * Width and height are those of the drawing, before the palettes multiply them by 1.5: Connect
 * with 60 by 46 is offered as 90 by 69, and the parts of 40 as 60. A size among the details would
 * replace this one, as they are spread after it.
 */
const sized = (width: number, height: number, titles: string, details?: Details): Row => [
  titles,
  { size: [width, height], ...details },
];
/** Plain icons for what services consist of. */
const parts = (titles: string): Row => sized(40, 40, titles);

/**
 * The palette module looks up further entries by name, so renaming Compute or Groups would
 * silently lose the spot fleet or the frames. To change what users read, set title: Networking and
 * Content Delivery is shown with an ampersand, and its operation is fixed separately as
 * addAWS3NetworkAndContentDeliveryPalette. Styles contain the stencil name but not the category,
 * so a name means the same drawing wherever it is listed. A row gives the name itself where the
 * title doesn't lead to it: Topic uses topic_2, and Workers uses users.
 */
export const categories: readonly Category[] = [
  {
    name: 'Analytics',
    words: 'aws amazon web service analytics data',
    keys: ORANGE,
    icons: [
      'Athena, CloudSearch, Data Pipeline, Elasticsearch Service, EMR, Glue, Kinesis, Kinesis Analytics',
      'Kinesis Firehose, QuickSight, Redshift',
      parts('EMR Cluster, EMR Engine, HDFS Cluster, Search Documents, Dense Compute Node, Dense Storage Node'),
    ],
  },
  {
    name: 'Application Services',
    words: 'aws amazon web service app application services',
    keys: YELLOW,
    icons: ['Elastic Transcoder, API Gateway, Step Functions, SWF', sized(41, 43, 'Decider'), sized(40, 42, 'Worker')],
  },
  {
    name: 'Artificial Intelligence',
    words: 'aws amazon web service ai artificial intelligence',
    keys: BLUE,
    icons: [sized(51, 54, 'Lex'), 'Machine Learning, Polly, Rekognition'],
  },
  {
    name: 'Business Productivity',
    words: 'aws amazon web service business productivity',
    keys: DOCUMENTS,
    icons: [
      sized(66, 66, 'Chime', { keys: fill('#03B5BB') }),
      sized(55, 63, 'WorkDocs', { words: 'workdocs work docs documents' }),
      sized(55, 63, 'WorkMail', { words: 'workmail work mail' }),
    ],
  },
  {
    name: 'Compute',
    words: 'aws amazon web service compute',
    keys: ORANGE,
    icons: [
      'Auto Scaling, Batch, EC2, EC2 Container Registry, EC2 Container Service, EC2 Systems Manager',
      'Elastic Beanstalk, Lambda, Lightsail, VMware Cloud on AWS',
      parts('AMI, Instance, Instances, DB on Instance, Spot Instance, Elastic IP, Container, Lambda Function'),
      parts('Beanstalk Application, Beanstalk Deployment'),
    ],
  },
  {
    name: 'Contact Center',
    words: 'aws amazon web service contact center',
    keys: GREEN,
    icons: [sized(60, 46, 'Connect')],
  },
  {
    name: 'Database',
    words: 'aws amazon web service db database',
    keys: BLUE,
    icons: [
      'Aurora, DynamoDB, DynamoDB Accelerator, ElastiCache, RDS',
      parts('DynamoDB Table, DynamoDB Items, DynamoDB Attributes, DynamoDB Index, Cache Node, Memcached, Redis'),
      parts(
        'RDS Instance, RDS Read Replica, MySQL Instance, PostgreSQL Instance, Oracle Instance, SQL Server Instance',
      ),
    ],
  },
  {
    name: 'Desktop and App Streaming',
    words: 'aws amazon web service desktop app streaming application',
    keys: DOCUMENTS,
    icons: [['AppStream', { keys: YELLOW }], sized(55, 63, 'WorkSpaces', { words: 'workspaces work spaces' })],
  },
  {
    name: 'Developer Tools',
    words: 'aws amazon web service dev developer tools',
    keys: GREEN,
    icons: [
      ['CodeCommit', { words: 'codecommit code commit' }],
      sized(45, 54, 'CodeDeploy', { words: 'codedeploy code deploy' }),
      sized(45, 54, 'CodePipeline', { words: 'codepipeline code pipeline' }),
      sized(45, 54, 'CodeStar', { words: 'codestar code star' }),
      ['CodeBuild', { words: 'codebuild code build' }],
      sized(51, 57, 'X-Ray'),
    ],
  },
  {
    name: 'Game Development',
    words: 'aws amazon web service game development',
    keys: PURPLE,
    icons: [sized(47, 57, 'GameLift', { words: 'gamelift game lift' })],
  },
  {
    name: 'General',
    words: 'aws amazon web service general',
    keys: GREY,
    icons: [
      sized(46, 46, 'AWS Cloud, Virtual Private Cloud, Management Console, Marketplace'),
      parts('User, Users, Client, Mobile Client, Internet, Corporate Data Center, Office Building'),
      parts('Traditional Server, Generic Database, Disk, Tape Storage, Multimedia, Forums'),
    ],
  },
  {
    name: 'Groups',
    words: 'aws amazon web service group frame',
    keys: '',
    icons: [],
  },
  {
    name: 'Internet of Things',
    words: 'aws amazon web service internet of things iot',
    keys: LIGHT_BLUE,
    icons: [
      'IoT, Greengrass, IoT Button',
      parts('Thing, Sensor, IoT Actuator, IoT Action, IoT Certificate, IoT Hardware Board, IoT Policy, IoT Rule'),
      parts('IoT Shadow, IoT Topic, IoT HTTP Protocol, IoT MQTT Protocol, Bank, Bicycle, Car, Cart, Coffee Pot'),
      parts('Door Lock, Factory, House, Light Bulb, Thermostat, Utility, Windfarm'),
    ],
  },
  {
    name: 'Management Tools',
    words: 'aws amazon web service management tools',
    keys: GREEN,
    icons: [
      'CloudFormation, CloudTrail, CloudWatch, Config, Managed Services, OpsWorks, Service Catalog, Trusted Advisor',
      parts('CloudFormation Stack, CloudFormation Template, CloudFormation Change Set, CloudWatch Alarm'),
      parts('CloudWatch Logs, CloudWatch Rule, Parameter Store, Patch Manager, Run Command'),
    ],
  },
  {
    name: 'Messaging',
    words: 'aws amazon web service messaging',
    keys: YELLOW,
    icons: [
      sized(51, 58, 'Pinpoint', { keys: PURPLE }),
      sized(53, 62, 'SES'),
      sized(51, 51, 'SNS'),
      'SQS',
      sized(54, 41, 'Email'),
      sized(28, 33, 'Message'),
      sized(49, 32, 'Queue'),
      sized(67, 42, 'Email Notification, HTTP Notification'),
      sized(62, 39, 'Topic', { name: 'topic_2' }),
    ],
  },
  {
    name: 'Migration',
    words: 'aws amazon web service migration',
    keys: LIGHT_BLUE,
    icons: [
      sized(45, 54, 'Snowball', { keys: RED }),
      'Server Migration Service',
      sized(43, 42, 'Import/Export', { keys: RED }),
      sized(48, 54, 'Database Migration Service'),
      sized(31, 58, 'Database Migration Workflow Job', { keys: `${LIGHT_BLUE}pointerEvents=1` }),
      'Application Discovery Service',
      sized(76, 81, 'Migration Hub', { name: 'migration_hub_2', keys: `${fill('#ABABAB')}pointerEvents=1` }),
    ],
  },
  {
    name: 'Mobile Services',
    words: 'aws amazon web service mobile services',
    keys: PURPLE,
    icons: [
      ['API Gateway', { keys: YELLOW }],
      'Cognito',
      sized(60, 62, 'Mobile Analytics'),
      sized(51, 58, 'Pinpoint'),
      'Device Farm',
      sized(50, 54, 'Mobile Hub', {
        keys: 'fillColor=#AD688A;gradientColor=#F58435;gradientDirection=west;pointerEvents=1',
      }),
    ],
  },
  {
    name: 'Networking and Content Delivery',
    title: 'Networking & Content Delivery',
    operation: 'NetworkAndContentDelivery',
    words: 'aws amazon web service networking content delivery',
    keys: ORANGE,
    icons: [
      'CloudFront, Direct Connect, Elastic Load Balancing, Route 53, VPC',
      parts('Application Load Balancer, Classic Load Balancer, Customer Gateway, Download Distribution'),
      parts('Streaming Distribution, Edge Location, Elastic Network Interface, Endpoint, Flow Logs, Hosted Zone'),
      parts('Internet Gateway, NAT Gateway, Network Access Control List, Peering Connection, Router, Route Table'),
      parts('VPN Connection, VPN Gateway'),
    ],
  },
  {
    name: 'On Demand Workforce',
    title: 'On-Demand Workforce',
    words: 'aws amazon web service on demand workforce',
    keys: fill('#ACACAC'),
    icons: [
      sized(45, 54, 'Mechanical Turk'),
      sized(35, 37, 'Human Intelligence Tasks HIT'),
      sized(37, 43, 'Requester'),
      sized(44, 42, 'Workers', { name: 'users', words: 'workers' }),
      sized(31, 42, 'Assignment/Task'),
    ],
  },
  {
    name: 'SDKs',
    operation: 'SDK',
    words: 'aws amazon web service sdk software development kit',
    keys: GREEN,
    icons: [
      'Android, CLI',
      ['Toolkit for Eclipse, Toolkit for Visual Studio, Tools for Windows PowerShell', { keys: VIOLET }],
      'iOS, Java, JavaScript',
      ['.NET', { name: 'net' }],
      'Node.js, PHP, Python, Ruby, Xamarin',
    ],
  },
  {
    name: 'Security Identity and Compliance',
    title: 'Security, Identity & Compliance',
    words: 'aws amazon web service security identity compliance',
    keys: GREEN,
    icons: [
      'AWS Artifact, Certificate Manager, CloudHSM, Cloud Directory, Directory Service, IAM, Inspector',
      'Key Management Service, Macie, Organizations, Shield, WAF',
      parts('Certificate, Role, Permissions, Temporary Security Credential, Long-Term Security Credential, MFA Token'),
      parts('Data Encryption Key, Encrypted Data, Filtering Rule'),
    ],
  },
  {
    name: 'Storage',
    words: 'aws amazon web service storage',
    keys: RED,
    icons: [
      'EFS, Glacier, S3, Snowball Edge, Storage Gateway',
      parts(
        'Bucket, Bucket with Objects, Object, Storage Volume, Snapshot, File System, Archive, Vault, Cached Volume',
      ),
      parts('Virtual Tape Library'),
    ],
  },
];
