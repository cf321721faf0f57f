/*
 * Lists the services of the AWS 2018 palettes by category, in rows that also say how much room
 * each label needs. createIcons turns `products` into tall frames and `resources` into squares,
 * and tags every entry with the `words` of its category. Unlike the records of the other family,
 * these have no colour, since the styles there are fixed. Either list may be missing: IoT Things
 * has only resources, Business Productivity only products. The two helpers shorten rows whose sole
 * option is the extra height, and they have to stand before the list, which calls them while the
 * module loads.
 */
import type { Row } from './rows';

/** The icons of one category of services, each with the name of the service as its label. */
export interface LabelledCategory {
  /** In the id of the palette. */
  name: string;
  /** The name that users see, where it differs. */
  title?: string;
  /** Search words of all entries. */
  words: string;
  /** White icons on squares, with the label below in the same frame. */
  products?: readonly Row[];
  /** Plain icons with the label below. */
  resources?: readonly Row[];
}

/** How much higher the labels make their icons. */
const oneLine = (titles: string): Row => [titles, { more: 0 }];
/**
 * The extra height belongs to the whole row, so products are sorted into rows by the number of
 * lines their labels take at a width of 79. With `more: 20` a frame is 79 by 120, with `more: 0`
 * it is 79 by 100, and a row without the option gets 10 and so 110. A few long names state 35
 * themselves, which makes 135. Rows that also need a `name` or `words` can't use the helpers and
 * write `more` among their options, as the container services do. Resources ignore the value,
 * because their label stands outside the square.
 */
const threeLines = (titles: string): Row => [titles, { more: 20 }];

/**
 * Titles are the labels on the page, so a longer title may need another `more`. A `\n` forces a
 * break where wrapping alone wouldn't put it, as in 'Email\nnotification'. Full product names
 * often differ from the stencil, hence options such as `ebs` for 'Amazon Elastic Block Store'.
 * Products that fit several categories are repeated with their options: 'AWS Database Migration
 * Service' stands under Database and Migration, both times with `more: 20`, and the copies have to
 * be changed together. Each `name` goes into the operation and has to be unique here, while
 * `title` is free to hold commas and `&`.
 */
export const labelledCategories: readonly LabelledCategory[] = [
  {
    name: 'Analytics',
    words: 'aws amazon web service analytics data',
    products: [
      'Amazon Athena, Amazon CloudSearch',
      oneLine('Amazon EMR'),
      threeLines('Amazon Elasticsearch Service'),
      'Amazon Kinesis',
      threeLines('Amazon Kinesis Data Analytics, Amazon Kinesis Data Firehose, Amazon Kinesis Data Streams'),
      'Amazon QuickSight, Amazon Redshift, AWS Data Pipeline',
      oneLine('AWS Glue'),
    ],
    resources: [
      'EMR Cluster, EMR HDFS Cluster, Glue Crawler, Glue Data Catalog, Search Documents, Redshift Compute Node',
      'Redshift Storage Node',
    ],
  },
  {
    name: 'Application Integration',
    words: 'aws amazon web service application integration',
    products: ['AWS Step Functions', oneLine('Amazon MQ, Amazon SNS, Amazon SQS, AWS AppSync')],
    resources: ['Email\nnotification, HTTP\nnotification, Topic, Message, Queue'],
  },
  {
    name: 'AR VR',
    title: 'AR & VR',
    words: 'aws amazon web service ar vr augmented virtual reality',
    products: ['Amazon Sumerian'],
  },
  {
    name: 'Cost Management',
    words: 'aws amazon web service cost management',
    products: [
      'AWS Cost Explorer',
      oneLine('AWS Budgets'),
      ['AWS Cost and Usage Report', { words: 'cost usage report' }],
      threeLines('Reserved Instance Reporting'),
    ],
  },
  {
    name: 'Business Productivity',
    words: 'aws amazon web service business productivity',
    products: ['Alexa for Business'],
  },
  {
    name: 'Compute',
    words: 'aws amazon web service compute',
    products: [
      oneLine('Amazon EC2'),
      'Amazon EC2 Auto Scaling',
      ['Amazon Elastic Container Registry', { name: 'ecr', words: 'ecr elastic container registry', more: 20 }],
      ['Amazon Elastic Container Service', { name: 'ecs', words: 'ecs elastic container service', more: 20 }],
      ['Amazon Elastic Kubernetes Service', { name: 'eks', words: 'eks elastic kubernetes service', more: 20 }],
      'Amazon Lightsail',
      oneLine('AWS Batch'),
      'AWS Elastic Beanstalk',
      oneLine('AWS Fargate, AWS Lambda'),
      ['AWS Serverless Application Repository', { more: 35 }],
      'VMware Cloud on AWS',
    ],
    resources: [
      'Lambda Function, Instance, Instances, AMI, DB on Instance, Spot Instance, Elastic IP Address, Container',
      'Container Image',
    ],
  },
  {
    name: 'Customer Engagement',
    words: 'aws amazon web service customer engagement',
    products: ['Amazon Connect, Amazon Pinpoint, Amazon Simple Email Service'],
    resources: ['Email'],
  },
  {
    name: 'Database',
    words: 'aws amazon web service db database',
    products: [
      'Amazon Aurora, Amazon DynamoDB, Amazon ElastiCache, Amazon Neptune',
      oneLine('Amazon RDS'),
      'Amazon Redshift',
      ['AWS Database Migration Service', { words: 'db database migration service', more: 20 }],
    ],
    resources: [
      'Aurora Instance, RDS Instance, RDS Read Replica, DynamoDB Table, DynamoDB Items, DynamoDB Attributes',
      'DynamoDB Index, DynamoDB Accelerator, ElastiCache Node, ElastiCache for Redis, ElastiCache for Memcached',
    ],
  },
  {
    name: 'Desktop App Streaming',
    title: 'Desktop & App Streaming',
    words: 'aws amazon web service db database',
    products: [['Amazon AppStream 2.0', { name: 'appstream_20', words: 'appstream' }]],
  },
  {
    name: 'Developer Tools',
    words: 'aws amazon web service dev developer tools',
    products: [
      oneLine('AWS CodeStar, AWS Cloud9'),
      'AWS CodeBuild, AWS CodeCommit, AWS CodeDeploy, AWS CodePipeline',
      threeLines('AWS\nCommand Line Interface'),
      ['AWS Tools and SDKs', { words: 'tools and sdks software development kit' }],
      ['AWS X-Ray', { name: 'xray', words: 'ray xray', more: 0 }],
    ],
  },
  {
    name: 'Game Development',
    words: 'aws amazon web service game development',
    products: ['Amazon GameLift'],
  },
  {
    name: 'Internet of Things',
    words: 'aws amazon web service internet of things iot',
    products: [
      ['Amazon IoT Core', { words: 'core' }],
      ['Amazon FreeRTOS', { words: 'freertos free rtos' }],
      'AWS Greengrass',
      ['AWS IoT\n1-Click', { name: 'iot_1click', words: '1click one click' }],
      ['AWS IoT Analytics', { words: 'analytics' }],
      ['AWS IoT Button', { words: 'button' }],
      ['AWS IoT Device Defender', { words: 'device defender', more: 20 }],
      ['AWS IoT Device Management', { words: 'device management', more: 20 }],
    ],
  },
  {
    name: 'IOT Things',
    title: 'IoT Things',
    words: 'aws amazon web service internet of things iot thing device',
    resources: [
      'Thing, Bank, Bicycle, Camera, Car, Cart, Coffee Pot, Door Lock, Factory, House, Light Bulb, Medical Emergency',
      'Police Emergency, Sensor, Thermostat, Travel, Utility, Windfarm',
    ],
  },
  {
    name: 'IOT Resources',
    title: 'IoT Resources',
    words: 'aws amazon web service internet of things iot resource',
    resources: [
      'IoT Action, IoT Actuator, IoT Certificate, IoT Device Gateway, IoT Hardware Board, IoT HTTP Protocol',
      'IoT MQTT Protocol, IoT Over the Air Update, IoT Policy, IoT Rule, IoT Shadow, IoT Simulator, IoT Topic',
    ],
  },
  {
    name: 'Machine Learning',
    words: 'aws amazon web service machine learning',
    products: [
      'Amazon SageMaker, Amazon Comprehend',
      oneLine('Amazon Lex, Amazon Polly'),
      'Amazon Rekognition',
      threeLines('Amazon Rekognition Image, Amazon Rekognition Video'),
      'Amazon Translate, Amazon Transcribe, AWS Deep Learning AMIs',
      oneLine('AWS DeepLens'),
    ],
  },
  {
    name: 'Management Tools',
    words: 'aws amazon web service management tools',
    products: [
      'Amazon CloudWatch, AWS Auto Scaling, AWS CloudFormation, AWS CloudTrail',
      oneLine('AWS Config'),
      'AWS License Manager, AWS OpsWorks, AWS Organizations, AWS Service Catalog',
      'AWS Systems Manager, AWS Trusted Advisor',
      threeLines('AWS Management Console, AWS Well-Architected Tool'),
    ],
    resources: [
      'CloudFormation Stack, CloudFormation Template, CloudFormation Change Set, CloudWatch Alarm, CloudWatch Logs',
      'CloudWatch Rule, Parameter Store, Patch Manager, Run Command',
    ],
  },
  {
    name: 'Media Services',
    words: 'aws amazon web service media services',
    products: [
      'Amazon Elastic Transcoder',
      threeLines('Amazon Kinesis Video Streams'),
      'AWS Elemental MediaConvert, AWS Elemental MediaLive, AWS Elemental MediaPackage, AWS Elemental MediaStore',
      'AWS Elemental MediaTailor',
    ],
  },
  {
    name: 'Migration',
    words: 'aws amazon web service migration',
    products: [
      'AWS Migration Hub',
      ['AWS Application Discovery Service', { more: 35 }],
      ['AWS Database Migration Service', { words: 'db database migration service', more: 20 }],
      threeLines('AWS Server Migration Service'),
      oneLine('AWS Snowball'),
      'AWS Snowball Edge, AWS Snowmobile',
    ],
  },
  {
    name: 'Mobile Services',
    words: 'aws amazon web service mobile services',
    products: [
      oneLine('AWS AppSync'),
      ['Amazon API Gateway', { words: 'api gateway application programming interface' }],
      'AWS Device Farm, AWS Mobile Hub, Amazon Pinpoint',
    ],
  },
  {
    name: 'Network Content Delivery',
    title: 'Networking & Content Delivery',
    words: 'aws amazon web service networking content delivery',
    products: [
      ['Amazon API Gateway', { words: 'api gateway application programming interface' }],
      'Amazon CloudFront, Amazon Route 53',
      ['Amazon VPC', { words: 'vpc virtual private cloud', more: 0 }],
      'AWS Direct Connect, AWS Global Accelerator, AWS PrivateLink, AWS Transit Gateway, Elastic Load Balancing',
    ],
    resources: [
      'Application Load Balancer, Classic Load Balancer, Network Load Balancer, Customer Gateway, Edge Location',
      'Elastic Network Interface, Endpoint, Flow Logs, Hosted Zone, Internet Gateway, NAT Gateway',
      'Network Access Control List, Peering Connection, Route Table, Router, VPN Connection, VPN Gateway',
    ],
  },
  {
    name: 'Security Identity Compliance',
    title: 'Security, Identity & Compliance',
    words: 'aws amazon web service security identity compliance',
    products: [
      'Amazon Cognito, Amazon GuardDuty, Amazon Inspector',
      oneLine('Amazon Macie, AWS Artifact'),
      'AWS Certificate Manager, AWS CloudHSM, AWS Directory Service, AWS Firewall Manager',
      ['AWS Identity and Access Management', { words: 'iam identity and access management', more: 20 }],
      threeLines('AWS Key Management Service'),
      'AWS Secrets Manager, AWS Security Hub',
      oneLine('AWS Shield, AWS WAF'),
    ],
    resources: [
      'Role, Permissions, Temporary Security Credential, Long-Term Security Credential, MFA Token',
      'Data Encryption Key, Encrypted Data, Certificate, Filtering Rule',
    ],
  },
  {
    name: 'Storage',
    words: 'aws amazon web service storage',
    products: [
      ['Amazon Elastic Block Store', { name: 'ebs', words: 'ebs elastic block store volume' }],
      ['Amazon Elastic File System', { name: 'efs', words: 'efs elastic file system' }],
      oneLine('Amazon FSx'),
      ['Amazon S3', { words: 's3 simple storage service bucket', more: 0 }],
      'Amazon S3 Glacier',
      oneLine('AWS Backup, AWS Snowball'),
      'AWS Storage Gateway',
    ],
    resources: [
      'Bucket, Bucket with Objects, Object, Storage Volume, Snapshot, File System, Archive, Vault, File Gateway, Tape Gateway',
      'Volume Gateway, Cached Volume, Virtual Tape Library',
    ],
  },
];
