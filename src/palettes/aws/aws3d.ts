/*
 * Registers a single palette of AWS icons drawn as blocks, together with the arrows and edges to
 * put between them. Icons go through a helper that picks fill and stroke by what the block is for;
 * arrows go through another that takes their colours as style keys. Both build plain shape entries
 * on the same style prefix, while Elasticache is composed of four server cells. The module exports
 * nothing and registers its palette on import.
 */
import { type PaletteEntry, registerPalettes, type ShapeEntry, type Size } from '../../editor/sidebar';
import { box, entry } from '../parts/cells';

/** Blocks seen from the front. Their colours tell what they are for. */

const STYLE =
  'verticalLabelPosition=bottom;html=1;verticalAlign=top;strokeWidth=1;align=center;outlineConnect=0;dashed=0;shape=qzgraph.aws3d.';
const WORDS = 'aws 3d amazon web service';

/**
 * Fill comes first and stroke second, an order that icon relies on when it unpacks the pair.
 * Because of as const the keys stay literal, so Use admits these five names and a misspelt one
 * doesn't compile.
 */
const colors = {
  machine: ['#ECECEC', '#5E5E5E'],
  compute: ['#F4B934', '#9A6B0C'],
  store: ['#E05243', '#8C2418'],
  database: ['#5A9BD5', '#2A5480'],
  service: ['#ACC94F', '#5C7220'],
} as const;
type Use = keyof typeof colors;

/**
 * The name serves twice, as the stencil in the style and as a search word, so it has to match the
 * drawing exactly. With aspect=fixed an icon keeps its proportions when it is resized. Without
 * extra words the joined string would end in a space, which trim removes.
 */
const icon = (use: Use, title: string, name: string, size: Size, words = ''): ShapeEntry => {
  const [fill, stroke] = colors[use];
  return {
    title,
    style: `${STYLE}${name};fillColor=${fill};strokeColor=${stroke};aspect=fixed;`,
    size,
    tags: ['qzgraph.aws3d', name, `${WORDS} ${words}`.trim()],
  };
};

/**
 * The same ending that icon gives to Application Server, with the colours of machine copied in. A
 * change of those colours has to be repeated here, or the servers of Elasticache will differ from
 * the single one.
 */
const SERVER = 'application_server;fillColor=#ECECEC;strokeColor=#5E5E5E;aspect=fixed;';
/**
 * Four servers of 123 by 124 in a diamond, listed from back to front because later cells are drawn
 * over earlier ones. The size has to cover them all: the right one ends at 140 + 123 = 263 and the
 * front one at 80 + 124 = 204.
 */
const elasticache = entry(
  'Elasticache',
  `${WORDS} elasticache`,
  [264, 204],
  ...(
    [
      [70, 0],
      [0, 40],
      [140, 40],
      [70, 80],
    ] as const
  ).map(([x, y]) => box('', [x, y, 123, 124], STYLE + SERVER)),
);

/** Lines between icons; the second form has the colours of the cell. */
const arrow = (title: string, name: string, size: Size, keys = 'fillColor=#5E5E5E;strokeColor=none;'): ShapeEntry => ({
  title,
  style: `${STYLE}${name};${keys}`,
  size,
  tags: ['qzgraph.aws3d', name, `${WORDS} arrow edge connection`],
});

/**
 * The list is made anew for each call, but elasticache is one object that all calls share. Dashed
 * edges replace the default keys with a stroke alone. The flat edges repeat the fill of compute,
 * #F4B934, by hand, so a change in colors doesn't reach them.
 */
const entries = (): PaletteEntry[] => [
  icon('machine', 'AMI', 'ami', [92, 60], 'machine image'),
  icon('compute', 'AMI 2', 'ami2', [92, 80], 'machine image'),
  icon('machine', 'Application', 'application', [62, 68.8]),
  icon('machine', 'Application 2', 'application2', [62, 53.5]),
  icon('machine', 'Application Server', 'application_server', [123, 124]),
  icon('service', 'CloudFront', 'cloudfront', [123, 142], 'content delivery'),
  icon('machine', 'Customer Gateway', 'customer_gateway', [116.7, 102.8]),
  icon('machine', 'Data Center', 'data_center', [123, 142]),
  icon('machine', 'Data Server', 'data_server', [123, 106]),
  icon('service', 'Decider', 'decider', [74, 74], 'workflow'),
  icon('database', 'DynamoDB', 'dynamo_db', [181.5, 210], 'database'),
  icon('store', 'EBS', 'ebs', [92, 60], 'elastic block store volume'),
  icon('store', 'EBS 2', 'ebs2', [92, 80], 'elastic block store volume'),
  icon('service', 'Elastic Beanstalk', 'elastic_beanstalk', [123, 142]),
  icon('compute', 'Elastic Load Balancing', 'elastic_load_balancing', [123, 142]),
  icon('service', 'Elastic MapReduce', 'elastic_map_reduce', [123, 133]),
  elasticache,
  icon('service', 'Email Service', 'email_service', [151, 192], 'ses mail'),
  icon('store', 'Glacier', 'glacier', [180, 192], 'archive'),
  icon('compute', 'Instance', 'instance', [123, 97], 'ec2'),
  icon('machine', 'Internet Gateway', 'internet_gateway', [116.7, 102.8]),
  icon('compute', 'Lambda', 'lambda', [92, 109.5], 'function'),
  icon('machine', 'Oracle Data Center', 'oracle_data_center', [123, 142]),
  icon('machine', 'Oracle Database Server', 'oracle_database_server', [123, 142]),
  icon('machine', 'Oracle Server', 'oracle_server', [123, 133]),
  icon('database', 'RDS', 'rds', [123, 133], 'relational database'),
  icon('database', 'RDS Master', 'rds_master', [123, 133], 'relational database'),
  icon('database', 'RDS Slave', 'rds_slave', [123, 133], 'relational database replica'),
  icon('database', 'Redshift', 'redshift', [149.5, 187.5], 'warehouse'),
  icon('compute', 'Route 53', 'route_53', [117, 134.4], 'dns'),
  icon('store', 'S3', 's3', [231.5, 239], 'simple storage'),
  icon('store', 'S3 Bucket', 's3_bucket', [61.5, 63.8], 'simple storage'),
  icon('service', 'Search Engine', 'search_engine', [180, 192], 'cloudsearch'),
  icon('machine', 'Secure Connection', 'secure_connection', [57, 34], 'vpn lock'),
  icon('service', 'Security Token Service', 'security_token_service', [180, 192], 'sts key'),
  icon('database', 'SimpleDB', 'simple_db', [123, 133], 'database'),
  icon('database', 'SimpleDB 2', 'simple_db2', [181.5, 210], 'database'),
  icon('store', 'Snapshot', 'snapshot', [92, 60], 'backup'),
  icon('service', 'SQS', 'sqs', [184, 212.75], 'simple queue'),
  icon('machine', 'VPC Gateway', 'vpc_gateway', [116.7, 102.8]),
  icon('machine', 'Web Server', 'web_server', [123, 106]),
  icon('service', 'Worker', 'worker', [74, 74], 'workflow'),
  icon('service', 'Workflow Service', 'workflow_service', [181.5, 210], 'swf'),
  arrow('Arrow North East', 'arrowNE', [87, 50]),
  arrow('Arrow South East', 'arrowSE', [87, 50]),
  arrow('Arrow South West', 'arrowSW', [87, 50]),
  arrow('Arrow North West', 'arrowNW', [87, 50]),
  arrow('Arrowless Edge', 'arrowlessNE', [87, 50]),
  arrow('Dashed Arrowless Edge', 'dashedArrowlessEdge2', [87, 50], 'strokeColor=#2D6195;'),
  arrow('Dashed Edge', 'dashedEdge2', [87, 50], 'strokeColor=#2D6195;'),
  arrow('Dashed Double Edge', 'dashedEdgeDouble2', [87, 50], 'strokeColor=#2D6195;'),
  arrow('Flat Edge', 'flatEdge2', [199, 115], 'fillColor=#F4B934;strokeColor=none;'),
  arrow('Flat Double Edge', 'flatDoubleEdge2', [300, 170], 'fillColor=#F4B934;strokeColor=none;'),
];

// The function itself is handed over, so the list isn't built until something calls it.
registerPalettes({
  id: 'aws3d',
  operation: 'addAWS3DPalette',
  title: 'AWS 3D',
  group: 'cloud',
  palettes: [{ title: 'AWS 3D', entries }],
});
