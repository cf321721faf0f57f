/*
 * Holds the data of the AWS 2016 palettes: the names and search words of the categories, and their
 * icons grouped by the stencil set that draws them. A row lists several titles in one string when
 * they share a size, and small helpers attach that size and any further details. The palette
 * module joins set and stencil name into a style and uses the sizes as they stand, without
 * scaling. Colours are kept in a table by set, apart from the rows, because they belong to the set
 * and not to the category.
 */
import type { Row } from './rows';

/** The icons of one category of services. */
export interface Category {
  /** In the id of the palette. */
  name: string;
  /** In the name of the operation, where it differs. */
  operation?: string;
  /** The word for the category among the search words; the name in camel case when absent. */
  word?: string;
  /** Search words of all entries. */
  words: string;
  /**
   * The set becomes part of the style in front of the stencil name, so it has to be spelt as the
   * stencils are. One category may draw from several sets and return to an earlier one: Developer
   * Tools goes from developer_tools to deployment_and_management and back, which keeps Code
   * Commit, Code Deploy and Code Pipeline in that order. Each set used below has an entry in
   * setColours; a new set needs one too, since a lookup of an unknown key yields undefined
   * although the type promises a string.
   */
  icons: readonly (readonly [stencils: string, rows: readonly Row[]])[];
}

/** The shorter side of the smallest block. What is smaller is a plain icon. */
export const SMALLEST_BLOCK = 58;

/** The colours of the stencil sets: styles don't have any. */
export const setColours: Readonly<Record<string, string>> = {
  administration_and_security: '#759C3E',
  analytics: '#F58534',
  app_services: '#D9A741',
  compute_and_networking: '#F58534',
  database: '#2E73B8',
  deployment_and_management: '#759C3E',
  developer_tools: '#759C3E',
  enterprise_applications: '#D16A28',
  game_development: '#AD688B',
  internet_of_things: '#5294CF',
  management_tools: '#759C3E',
  mobile_services: '#AD688B',
  networking: '#F58534',
  'non-service_specific': '#7D7C7C',
  'on-demand_workforce': '#7D7C7C',
  sdks: '#759C3E',
  security_and_identity: '#759C3E',
  storage_and_content_delivery: '#E05243',
};

/**
 * Every category except Game Development starts its search words with this, so a change here
 * affects how nearly all icons are found.
 */
const group = 'aws group amazon web service';

/**
 * Exclude drops the plain string form of a row, and [1] takes the second member of the pair that
 * is left. The type thus follows Row when that gains or loses a detail.
 */
type Details = Exclude<Row, string>[1];
/**
 * One size goes to all titles of the string: 'AppStream, CloudSearch' with 59 and 72 stands for
 * two icons of that size. The details are spread after the size, so a size among them would win,
 * and leaving them out is fine because spreading undefined adds nothing. Rows of this module need
 * the size, as the palettes have no default for it.
 */
const sized = (width: number, height: number, titles: string, details?: Details): Row => [
  titles,
  { size: [width, height], ...details },
];
/**
 * The usual block of a service. Its shorter side of 60 is above SMALLEST_BLOCK, so these icons
 * count as blocks; services with a slightly different drawing, such as SQS with 59 by 72, call
 * sized themselves.
 */
const blocks = (titles: string): Row => sized(60, 72, titles);
/**
 * Things that belong to a service. With 48 they stay below SMALLEST_BLOCK and count as plain
 * icons. It is the shorter side that decides: SNS Topic is 90 wide but 56 high, and so is a plain
 * icon as well.
 */
const parts = (titles: string): Row => sized(48, 48, titles);
/** Icons whose stencils are named after the service but for a part of it. */
const named = (width: number, height: number, title: string, name: string, words?: string): Row =>
  sized(width, height, title, { name, words });

/**
 * Palettes are registered in this order. A name goes into the id of its palette and, unless
 * operation is given, into the operation too, so renaming a category changes both: Analytics
 * yields addAWSAnalyticsPalette, whereas SDKs asks for SDK and yields addAWSSDKPalette. The name
 * Groups must stay as it is, because the palette module compares with it to offer frames in place
 * of the empty list of icons. Where the stencil isn't called what the title suggests, the row says
 * so, as Code Deploy does with codedeploy.
 */
export const categories: readonly Category[] = [
  {
    name: 'Analytics',
    words: `${group} analytics data`,
    icons: [
      [
        'analytics',
        [
          blocks('Data Pipeline, Elasticsearch Service, EMR, Kinesis, Kinesis Firehose, Machine Learning, QuickSight'),
          parts('EMR Cluster, EMR Engine, HDFS Cluster'),
        ],
      ],
    ],
  },
  {
    name: 'Application Services',
    words: `${group} application services`,
    icons: [
      [
        'app_services',
        [
          sized(60, 72, 'API Gateway'),
          sized(59, 72, 'AppStream, CloudSearch'),
          sized(52, 56, 'CloudSearch SDF Metadata'),
          sized(59, 72, 'Elastic Transcoder'),
          sized(61, 72, 'SES'),
          named(73, 54, 'SES Email', 'email', 'ses email'),
          sized(59, 72, 'SQS'),
          sized(37, 42, 'SQS Message'),
          sized(65, 42, 'SQS Queue'),
          sized(59, 72, 'SWF'),
          sized(55, 57, 'SWF Decider'),
          sized(53, 56, 'SWF Worker'),
        ],
      ],
    ],
  },
  {
    name: 'Compute',
    words: `${group} compute`,
    icons: [
      [
        'compute_and_networking',
        [
          blocks('Auto Scaling, EC2, EC2 Container Registry, EC2 Container Service, Elastic Load Balancing, Lambda'),
          parts('AMI, Instance, Instances, DB on Instance, Spot Instance, Elastic IP, Lambda Function'),
        ],
      ],
      [
        'deployment_and_management',
        [blocks('Elastic Beanstalk'), parts('Beanstalk Application, Beanstalk Deployment')],
      ],
    ],
  },
  {
    name: 'Database',
    words: `${group} db database`,
    icons: [
      [
        'database',
        [
          blocks('Aurora, Database Migration Service, DynamoDB, ElastiCache, RDS, Redshift'),
          parts('DynamoDB Table, DynamoDB Items, DynamoDB Attributes, DynamoDB Index, Cache Node, Memcached, Redis'),
          parts('RDS Instance, RDS Read Replica, Dense Compute Node, Dense Storage Node'),
        ],
      ],
    ],
  },
  {
    name: 'Developer Tools',
    words: `${group} developer tools`,
    icons: [
      ['developer_tools', [sized(68, 82, 'Code Commit')]],
      ['deployment_and_management', [named(59, 72, 'Code Deploy', 'codedeploy')]],
      ['developer_tools', [sized(60, 72, 'Code Pipeline')]],
    ],
  },
  {
    name: 'Enterprise Applications',
    words: `${group} enterprise applications`,
    icons: [['enterprise_applications', [sized(74, 85, 'WorkDocs, WorkMail, WorkSpaces')]]],
  },
  {
    name: 'Game Development',
    words: 'aws amazon web service game development',
    icons: [['game_development', [sized(62, 75, 'GameLift', { words: 'game lift' })]]],
  },
  {
    name: 'General',
    words: `${group} general`,
    icons: [
      [
        'non-service_specific',
        [
          sized(60, 60, 'AWS Cloud, Virtual Private Cloud, Management Console'),
          parts('User, Users, Client, Mobile Client, Internet, Corporate Data Center, Traditional Server'),
          parts('Generic Database, Disk, Tape Storage, Multimedia, Forums'),
        ],
      ],
    ],
  },
  {
    name: 'Internet of Things',
    words: `${group} internet of things iot`,
    icons: [
      [
        'internet_of_things',
        [
          blocks('IoT'),
          parts('Thing, Sensor, IoT Actuator, IoT Action, IoT Certificate, IoT Hardware Board, IoT Policy, IoT Rule'),
          parts('IoT Shadow, IoT Topic, IoT HTTP Protocol, IoT MQTT Protocol, Bank, Bicycle, Car, Cart, Coffee Pot'),
          parts('Door Lock, Factory, House, Light Bulb, Thermostat, Utility, Windfarm'),
        ],
      ],
    ],
  },
  {
    name: 'Management Tools',
    words: `${group} management tools`,
    icons: [
      ['management_tools', [blocks('CloudTrail, CloudWatch, Config, Service Catalog, Trusted Advisor')]],
      [
        'deployment_and_management',
        [
          blocks('CloudFormation, OpsWorks'),
          parts('CloudFormation Stack, CloudFormation Template, CloudWatch Alarm, OpsWorks Apps, OpsWorks Layers'),
          parts('OpsWorks Monitoring, OpsWorks Permissions, OpsWorks Resources, OpsWorks Stack'),
        ],
      ],
    ],
  },
  {
    name: 'Mobile Services',
    words: `${group} mobile services`,
    icons: [
      [
        'mobile_services',
        [
          named(83, 86, 'AWS Mobile Hub', 'aws_mobile_hub'),
          sized(59, 72, 'Cognito'),
          sized(68, 82, 'Device Farm'),
          sized(70, 72, 'Mobile Analytics'),
          sized(69, 69, 'SNS'),
          sized(90, 56, 'SNS Email Notification, SNS HTTP Notification, SNS Topic'),
        ],
      ],
    ],
  },
  {
    name: 'Networking',
    words: `${group} networking`,
    icons: [
      [
        'networking',
        [
          blocks('Direct Connect, Route 53, VPC'),
          parts('Customer Gateway, Elastic Network Interface, Endpoint, Hosted Zone, Internet Gateway, NAT Gateway'),
          parts('Network Access Control List, Peering Connection, Router, Route Table, VPN Connection, VPN Gateway'),
        ],
      ],
    ],
  },
  {
    name: 'On-Demand Workforce',
    word: 'on-demand_workforce',
    words: `${group} on demand workforce`,
    icons: [
      [
        'on-demand_workforce',
        [
          sized(60, 72, 'Mechanical Turk'),
          sized(41, 56, 'Mechanical Turk Assignment Task'),
          named(
            46,
            50,
            'Mechanical Turk Human Intelligence Task (HIT)',
            'mechanical_turk_human_intelligence_tasks',
            'mechanical turk human intelligence task hit',
          ),
          sized(49, 57, 'Mechanical Turk Requester'),
          sized(59, 57, 'Mechanical Turk Workers'),
        ],
      ],
    ],
  },
  {
    name: 'SDKs',
    operation: 'SDK',
    word: 'sdks',
    // The misspelt word has been typed into searches
    words: `${group} sdk softvare development kit`,
    icons: [
      [
        'sdks',
        [
          sized(62, 72, 'Android, CLI'),
          named(62, 72, 'Toolkit for Eclipse', 'aws_toolkit_for_eclipse', 'toolkit eclipse'),
          named(62, 72, 'Toolkit for Visual Studio', 'aws_toolkit_for_visual_studio', 'toolkit visual studio'),
          sized(62, 72, 'Tools for Windows PowerShell', { words: 'tools windows powershell' }),
          sized(62, 72, 'iOS, Java, JavaScript, Net, NodeJS, PHP, Python, Ruby, Xamarin'),
        ],
      ],
    ],
  },
  {
    name: 'Security and Identity',
    words: `${group} security identity`,
    icons: [
      [
        'security_and_identity',
        [
          blocks('Certificate Manager, CloudHSM, Directory Service, Inspector, Key Management Service, WAF'),
          parts('Certificate, Data Encryption Key, Encrypted Data, Filtering Rule'),
        ],
      ],
      [
        'administration_and_security',
        [
          blocks('IAM'),
          parts('Role, Permissions, Temporary Security Credential, Long-Term Security Credential, MFA Token'),
        ],
      ],
    ],
  },
  {
    name: 'Storage and Content Delivery',
    words: `${group} storage content delivery`,
    icons: [
      [
        'storage_and_content_delivery',
        [
          blocks('CloudFront, EFS, Glacier, S3, Snowball, Storage Gateway'),
          parts('Download Distribution, Streaming Distribution, Edge Location, Bucket, Bucket with Objects, Object'),
          parts('Storage Volume, Snapshot, Archive, Vault, Cached Volume, Virtual Tape Library'),
        ],
      ],
    ],
  },
  { name: 'Groups', operation: 'Group', words: `${group} frame`, icons: [] },
];
