/*
 * Describes the service icons of the AWS palettes as data: one record for each category, with its
 * colour, its search words and its rows of titles. createIcons reads a record, puts `fill` into
 * the styles of both lists, adds `words` to the tags of each entry and draws services as squares,
 * resources as plain icons. The constants and helpers come before the list because it uses them
 * while the module loads. Nothing here builds a style as a whole; the strings are fragments that
 * have to fit between other keys.
 */
import type { Row } from './rows';

/** The icons of one category of services. */
export interface Category {
  /** In the id of the palette. */
  name: string;
  /** The name that users see, where it differs. */
  title?: string;
  /** The colour, as it stands in styles. */
  fill: string;
  /** Search words of all entries. */
  words: string;
  /** White icons on squares. */
  services: readonly Row[];
  /** Plain icons in the colour. */
  resources?: readonly Row[];
  /** Whether clicks between the lines of plain icons miss them. */
  hollow?: boolean;
}

/**
 * Like the other colours, this is a whole style fragment with its key and the closing semicolon.
 * createIcons and plainStyle insert it as it is, directly before `strokeColor`, so without the
 * semicolon the two keys would run together. It colours Business Applications, Contact Center,
 * Front End Web Mobile, Robotics and Security Identity Compliance. The frame of a Security Group
 * has a red of its own, `#DD3522`, and doesn't follow a change here.
 */
const RED = 'fillColor=#DD344C;';
/**
 * Shared by Blockchain, Compute, Containers, Media Services and Quantum Technologies, which all
 * change together. Frames such as EC2 Instance Contents and Spot Fleet use `#D86613` from the list
 * of groups instead, so icons and frames of the same service differ slightly in colour.
 */
const ORANGE = 'fillColor=#ED7100;';
/**
 * Shared by Cloud Financial Management, Internet of Things and Storage. The frames for a Public
 * Subnet and an IoT Greengrass Deployment have the same value, but written out in the list of
 * groups, so a new green has to be entered in both places if they are to stay alike.
 */
const GREEN = 'fillColor=#7AA116;';
/**
 * Shared by End User Computing, Machine Learning and Migration Transfer. In the style of a plain
 * icon it ends up as `gradientColor=none;fillColor=#01A88D;strokeColor=none;`, in that of a square
 * as `fillColor=#01A88D;strokeColor=#ffffff;`, so one constant serves the area of the square and
 * the lines of the resource alike.
 */
const TEAL = 'fillColor=#01A88D;';
/**
 * Shared by Analytics, Game Tech, Network Content Delivery and Serverless. The VPC frame repeats
 * the value `#8C4FFF` in the list of groups, where a change of this constant doesn't reach it.
 */
const PURPLE = 'fillColor=#8C4FFF;';
/**
 * Shared by Customer Enablement, Database, Developer Tools and Satellite. Of these only Database
 * has resources, so elsewhere the colour appears just on squares.
 */
const MAGENTA = 'fillColor=#C925D1;';
/**
 * Shared by Application Integration and Management Governance. The frame for a Step Functions
 * Workflow has `#CD2264`, although the icon of Step Functions takes this pink.
 */
const PINK = 'fillColor=#E7157B;';

/**
 * A fill of two colours that can stand wherever a plain colour stands, semicolon included. The
 * arguments `#BC1356` and `#F34482` give
 * `gradientColor=#F34482;gradientDirection=north;fillColor=#BC1356;`, so the first argument is the
 * fill and the second the colour it runs to. AR VR and Customer Engagement use it, and both have
 * services only. With resources, plainStyle would write `gradientColor=none;` ahead of this
 * fragment, and the key would stand in the style twice.
 */
const gradient = (from: string, to: string): string => `gradientColor=${to};gradientDirection=north;fillColor=${from};`;
/**
 * A resource whose size isn't the 48 by 48 that plainEntry falls back to. The stencil's
 * proportions matter because the style has `aspect=fixed`: Blockchain Resource is 78 by 25 and
 * keeps that ratio when it is resized. The name is given in full since it needn't match the title,
 * as with 'Cloud Extensions ROS' and `cloud_extension_ros`. Such a row has an effect on its size
 * only among `resources`; createIcons gives services the side of the square whatever their rows
 * say.
 */
const small = (title: string, name: string, width: number, height: number, words?: string): Row => [
  title,
  { name, size: [width, height], words },
];

/**
 * The palettes appear in this order, after the four general ones. A comma parts the titles within
 * a string, so a title can't contain one; the array form adds options such as a `name` where the
 * stencil is called something else, for example `games` for 'Game Tech'. A service may stand in
 * several categories and takes the colour of each: Redshift is purple under Analytics and magenta
 * under Database. A correction to such a service has to be made in each place. Category names have
 * to differ, because the operation is made from them.
 */
export const categories: readonly Category[] = [
  {
    name: 'Analytics',
    fill: PURPLE,
    words: 'aws amazon web service analytics data',
    services: [
      'Analytics, Athena, Clean Rooms, CloudSearch, Data Exchange, Data Pipeline, DataZone, EMR, Entity Resolution',
      'FinSpace, Glue, Glue DataBrew, Kinesis, Kinesis Data Analytics, Kinesis Data Firehose, Kinesis Data Streams',
      'Kinesis Video Streams, Lake Formation, Managed Streaming for Kafka, OpenSearch Service, QuickSight, Redshift',
    ],
    resources: [
      'Athena Data Source Connectors, EMR Cluster, EMR HDFS Cluster, Glue Crawler, Glue Data Catalog, Data Lake',
      'Search Documents, Redshift Compute Node, Redshift Storage Node',
    ],
  },
  {
    name: 'Application Integration',
    fill: PINK,
    words: 'aws amazon web service application integration',
    services: [
      'Application Integration, API Gateway, AppFlow, AppSync, B2B Data Interchange, EventBridge, Express Workflows',
      'Managed Workflows for Apache Airflow, MQ',
      ['SNS', { words: 'sns simple notification service' }],
      ['SQS', { words: 'sqs simple message queue service' }],
      'Step Functions',
    ],
    resources: [
      'API Gateway Endpoint, EventBridge Event, EventBridge Event Bus, EventBridge Rule, EventBridge Scheduler',
      'MQ Broker, Email Notification, HTTP Notification, Topic, Message, Queue',
    ],
  },
  {
    name: 'AR VR',
    title: 'AR & VR',
    fill: gradient('#BC1356', '#F34482'),
    words: 'aws amazon web service ar vr augmented virtual reality',
    services: [['AR & VR', { name: 'ar_vr', words: 'ar vr augmented virtual reality' }], 'Sumerian'],
  },
  {
    name: 'Cloud Financial Management',
    fill: GREEN,
    words: 'aws amazon web service cost management',
    services: [
      'Cost Management, Application Cost Profiler',
      ['Budgets', { name: 'budgets_2' }],
      'Cost & Usage Report, Cost Explorer, Custom Billing Manager, Reserved Instance Reporting, Savings Plans',
    ],
  },
  {
    name: 'Blockchain',
    fill: ORANGE,
    words: 'aws amazon web service cost management',
    hollow: true,
    services: ['Blockchain, Managed Blockchain, Quantum Ledger Database'],
    resources: [small('Blockchain Resource', 'blockchain_resource', 78, 25)],
  },
  {
    name: 'Business Applications',
    fill: RED,
    words: 'aws amazon web service business applications',
    services: [
      'Business Applications, Alexa for Business, AppFabric, Chime, Chime SDK, Honeycode, Pinpoint, Pinpoint APIs',
      'Simple Email Service, Supply Chain, Wickr, WorkDocs, WorkMail',
    ],
    resources: ['Email, Pinpoint Journey'],
  },
  {
    name: 'Compute',
    fill: ORANGE,
    words: 'aws amazon web service compute',
    services: [
      'Compute, App Runner, Auto Scaling, Batch, Bottlerocket, Compute Optimizer',
      ['EC2', { words: 'ec2 elastic compute cloud server instance virtual machine' }],
      'EC2 Auto Scaling, EC2 Image Builder, Elastic Beanstalk, Fargate, Lambda, Lightsail, Local Zones',
      'Nitro Enclaves, Outposts, ParallelCluster, Serverless Application Repository, SimSpace Weaver',
      'VMware Cloud on AWS, Wavelength',
    ],
    resources: [
      'Lambda Function, Instance, Instances',
      ['AMI', { words: 'ami machine image' }],
      'DB on Instance, Spot Instance, Elastic IP Address, Elastic Beanstalk Application',
      'Elastic Beanstalk Deployment',
    ],
  },
  {
    name: 'Contact Center',
    fill: RED,
    words: 'aws amazon web service contact center',
    services: ['Contact Center, Connect'],
  },
  {
    name: 'Containers',
    fill: ORANGE,
    words: 'aws amazon web service containers docker',
    services: [
      'Containers',
      ['ECR', { words: 'ecr elastic container registry' }],
      ['ECS', { words: 'ecs elastic container service' }],
      'ECS Anywhere',
      ['EKS', { words: 'eks elastic kubernetes service' }],
      'EKS Anywhere, EKS Distro, Fargate, Red Hat OpenShift Service',
    ],
    resources: ['Container, Container Image, Container Registry, ECS Service, ECS Task, Kubernetes Pod'],
  },
  {
    name: 'Customer Enablement',
    fill: MAGENTA,
    words: 'aws amazon web service customer enablement',
    services: [
      'Customer Enablement, Activate, IQ, Managed Services, Professional Services, rePost, rePost Private, Support',
      'Training Certification',
    ],
  },
  {
    name: 'Customer Engagement',
    fill: gradient('#3334B9', '#4D72F3'),
    words: 'aws amazon web service customer engagement',
    services: ['Customer Engagement, Connect, Pinpoint, Simple Email Service'],
  },
  {
    name: 'Database',
    fill: MAGENTA,
    words: 'aws amazon web service db database',
    services: [
      'Database, Aurora, Database Migration Service, DocumentDB, DynamoDB, ElastiCache, Keyspaces, MemoryDB, Neptune',
      ['RDS', { words: 'rds relational database service sql' }],
      'RDS on VMware, Redshift, Timestream',
    ],
    resources: [
      'Aurora Instance, RDS Instance, RDS Read Replica, RDS Proxy, DynamoDB Table, DynamoDB Items, DynamoDB Attributes',
      'DynamoDB Index, DynamoDB Stream, DynamoDB Accelerator, ElastiCache Node, ElastiCache for Redis',
      'ElastiCache for Memcached',
    ],
  },
  {
    name: 'Developer Tools',
    fill: MAGENTA,
    words: 'aws amazon web service dev developer tools',
    services: [
      'Developer Tools, Application Composer, Cloud9, Cloud Control API, Cloud Development Kit, CloudShell',
      'CodeArtifact, CodeBuild, CodeCatalyst, CodeCommit, CodeDeploy, CodeGuru, CodePipeline, CodeStar',
      'CodeWhisperer, Command Line Interface, Corretto, Fault Injection Service, Tools and SDKs',
      ['X-Ray', { name: 'xray', words: 'x ray xray' }],
    ],
  },
  {
    name: 'End User Computing',
    fill: TEAL,
    words: 'aws amazon web service db database',
    hollow: true,
    services: [
      ['End User Computing', { name: 'desktop_and_app_streaming' }],
      ['Appstream 2.0', { name: 'appstream_20', words: 'appstream' }],
      'WorkSpaces, WorkLink, WorkSpaces Family, WorkSpaces Thin Client, WorkDocs',
    ],
    resources: [
      small('WorkSpaces Family Amazon Workspaces', 'workspaces_family_amazon_workspaces', 78, 73, 'workspaces family'),
      small(
        'WorkSpaces Family Amazon Workspaces Core',
        'workspaces_family_amazon_workspaces_core',
        77,
        78,
        'workspaces family',
      ),
      small('Workspaces Web', 'workspaces_workspaces_web', 78, 74, 'workspaces web'),
    ],
  },
  {
    name: 'Front End Web Mobile',
    fill: RED,
    words: 'aws amazon web service mobile',
    hollow: true,
    services: ['Mobile, Amplify, Device Farm, Location Service'],
    resources: [
      'Location Service Geofence, Location Service Map',
      small('Location Service Place', 'location_service_place', 37, 48),
      'Location Service Routes, Location Service Track',
      small('Amplify Studio', 'amplify_aws_amplify_studio', 48, 44, 'amplify studio'),
    ],
  },
  {
    name: 'Game Tech',
    fill: PURPLE,
    words: 'aws amazon web service game development',
    services: [
      ['Game Tech', { name: 'games', words: 'game tech' }],
      ['GameLift', { name: 'gamelift_2' }],
      'GameSparks, GameKit, Lumberyard',
      ['Open 3D Engine', { name: 'open_3d_engine_2' }],
    ],
  },
  {
    name: 'Internet of Things',
    fill: GREEN,
    words: 'aws amazon web service internet of things iot',
    services: [
      'Internet of Things, FreeRTOS',
      ['IoT 1-Click', { name: 'iot_1click', words: '1click one click' }],
      'IoT Analytics, IoT Button, IoT Core, IoT Device Defender, IoT Device Management, IoT Events, IoT ExpressLink',
      'IoT FleetWise',
      ['IoT Greengrass', { name: 'greengrass' }],
      'IoT SiteWise, IoT Things Graph, IoT TwinMaker',
    ],
    resources: [
      'IoT Action, IoT Actuator, IoT Certificate, IoT Device Gateway, IoT Hardware Board, IoT HTTP Protocol',
      'IoT MQTT Protocol, IoT Over the Air Update, IoT Policy, IoT Rule, IoT Sensor, IoT Shadow, IoT Simulator, IoT Topic',
    ],
  },
  {
    name: 'Machine Learning',
    fill: TEAL,
    words: 'aws amazon web service machine learning ai artificial intelligence',
    services: [
      'Machine Learning, Augmented AI, Bedrock, Comprehend, Comprehend Medical, Deep Learning AMIs',
      'Deep Learning Containers, DeepComposer, DeepLens, DeepRacer, Forecast, Fraud Detector, HealthLake, Kendra, Lex',
      'Lookout for Equipment, Lookout for Vision, Monitron, Panorama, Personalize, Polly, Rekognition, SageMaker',
      'Textract, Transcribe, Translate',
    ],
    resources: ['Rekognition Image, Rekognition Video, SageMaker Model, SageMaker Notebook, SageMaker Training'],
  },
  {
    name: 'Management Governance',
    title: 'Management & Governance',
    fill: PINK,
    words: 'aws amazon web service management governance',
    services: [
      'Management & Governance, AppConfig, Chatbot, CloudFormation, CloudTrail, CloudWatch, Config, Control Tower',
      'Health Dashboard, Launch Wizard, License Manager, Managed Grafana, Managed Service for Prometheus',
      'Management Console, OpsWorks, Organizations, Proton, Resilience Hub, Service Catalog, Systems Manager',
      'Trusted Advisor, Well-Architected Tool',
    ],
    resources: [
      'CloudFormation Stack, CloudFormation Template, CloudFormation Change Set, CloudWatch Alarm, CloudWatch Logs',
      'CloudWatch Rule, Organizations Account, Organizational Unit, Parameter Store, Patch Manager, Run Command',
    ],
  },
  {
    name: 'Media Services',
    fill: ORANGE,
    words: 'aws amazon web service media services video',
    services: [
      'Media Services, Elastic Transcoder, Elemental MediaConnect, Elemental MediaConvert, Elemental MediaLive',
      'Elemental MediaPackage, Elemental MediaStore, Elemental MediaTailor, Interactive Video Service',
      'Kinesis Video Streams, Nimble Studio, Thinkbox Deadline',
    ],
  },
  {
    name: 'Migration Transfer',
    title: 'Migration & Transfer',
    fill: TEAL,
    words: 'aws amazon web service migration transfer',
    services: [
      'Migration & Transfer, Application Discovery Service, Application Migration Service, Database Migration Service',
      'DataSync, Mainframe Modernization, Migration Evaluator, Migration Hub, Server Migration Service, Snowball',
      'Snowball Edge, Snowcone, Snowmobile, Transfer Family',
    ],
    resources: ['DataSync Agent, Transfer for FTP, Transfer for SFTP'],
  },
  {
    name: 'Network Content Delivery',
    title: 'Networking & Content Delivery',
    fill: PURPLE,
    words: 'aws amazon web service networking content delivery',
    services: [
      'Networking & Content Delivery, App Mesh, Client VPN, Cloud Map, Cloud WAN, CloudFront, Direct Connect',
      'Elastic Load Balancing, Global Accelerator, PrivateLink, Route 53, Site-to-Site VPN, Transit Gateway',
      'Verified Access',
      ['VPC', { words: 'vpc virtual private cloud' }],
      'VPC Lattice',
    ],
    resources: [
      'Application Load Balancer, Classic Load Balancer, Gateway Load Balancer, Network Load Balancer',
      'Customer Gateway, Edge Location, Elastic Network Interface, Endpoint, Flow Logs, Hosted Zone, Internet Gateway',
      'NAT Gateway, Network Access Control List, Peering Connection, Route Table, Router, VPN Connection, VPN Gateway',
    ],
  },
  {
    name: 'Quantum Technologies',
    fill: ORANGE,
    words: 'aws amazon web service quantum technologies',
    services: ['Quantum Technologies, Braket'],
    resources: ['Quantum Processor, Quantum Circuit, Quantum Simulator'],
  },
  {
    name: 'Robotics',
    fill: RED,
    words: 'aws amazon web service robotics',
    services: ['Robotics, RoboMaker'],
    resources: [
      small('Simulation', 'simulation', 78, 64),
      small('Fleet Management', 'fleet_management', 78, 78),
      small('Development Environment', 'development_environment', 78, 71),
      small('Cloud Extensions ROS', 'cloud_extension_ros', 78, 78),
    ],
  },
  {
    name: 'Satellite',
    fill: MAGENTA,
    words: 'aws amazon web satellite',
    services: ['Satellite, Ground Station'],
  },
  {
    name: 'Security Identity Compliance',
    title: 'Security, Identity & Compliance',
    fill: RED,
    words: 'aws amazon web service security identity compliance',
    services: [
      'Security Identity & Compliance, AWS Artifact, Audit Manager, Certificate Manager, CloudHSM, Cognito, Detective',
      'Directory Service, Firewall Manager, GuardDuty, IAM Identity Center',
      ['Identity & Access Management', { words: 'iam identity and access management' }],
      'Inspector, Key Management Service, Macie, Network Firewall, Resource Access Manager, Secrets Manager',
      'Security Hub, Security Lake, Shield, Signer, Verified Permissions, WAF',
    ],
    resources: [
      'Role, Permissions, Temporary Security Credential, Long-Term Security Credential, MFA Token',
      'Data Encryption Key, Encrypted Data, Certificate, Filtering Rule, Access Analyzer',
    ],
  },
  {
    name: 'Serverless',
    fill: PURPLE,
    words: 'aws amazon web serverless',
    services: ['Serverless'],
  },
  {
    name: 'Storage',
    fill: GREEN,
    words: 'aws amazon web service storage',
    services: [
      'Storage, Backup',
      ['EBS', { words: 'ebs elastic block store volume' }],
      ['EFS', { words: 'efs elastic file system' }],
      'Elastic Disaster Recovery, File Cache, FSx, FSx for Lustre, FSx for NetApp ONTAP, FSx for OpenZFS',
      'FSx for Windows File Server',
      ['S3', { words: 's3 simple storage service bucket' }],
      'S3 Glacier, S3 on Outposts, Storage Gateway',
    ],
    resources: [
      'Bucket, Bucket with Objects, Object, Storage Volume, Multiple Volumes, Snapshot, File System, Archive, Vault',
      'File Gateway, Tape Gateway, Volume Gateway, Cached Volume, Virtual Tape Library',
    ],
  },
];
