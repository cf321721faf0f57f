/*
 * Holds the rows from which gcp2.ts makes its palettes of labelled icons, one for each category
 * and in this order. A string lists products that createIcons splits apart and sizes by their
 * pictures, with 42 for the longer side; an array gives one product with a fixed size and, where
 * needed, its own search words. The name does double duty: with its line break it is the label,
 * and with a space instead, in lower case, it is the key of the picture. Changing a name therefore
 * changes both, and a key without a picture throws once the palette is filled.
 */
import { type IconCategory, INTERFACE } from './iconRows';

/**
 * Builds the words shared by a category, to which those of each product are added: "Cloud Run"
 * under Compute is found by "gcp google cloud platform icons icon compute cloud run". Words in a
 * row replace the ones derived from the name, so they have to repeat it, as "api gateway" does
 * before the long form. In the strings, a comma with one space separates products, so a name can't
 * contain that pair. A name may have one line break only, since just the first becomes a space for
 * the look-up. The same product may occur in several categories, even in different sizes.
 */
const icons = (words: string): string => `gcp google cloud platform icons icon ${words}`;
/** The search words of icons for migration, several clouds and open source, too. */
const SECURITY = icons('security');

/** Icons with labels of one or two lines below them. */
export const labelledCategories: readonly IconCategory[] = [
  {
    name: 'AI and Machine Learning',
    operation: 'AIAndMachineLearning',
    words: icons('compute'),
    rows: [
      'Vertex AI, Gemini, AI Platform, AI Platform Data\nLabeling Service, AutoML, AutoML Natural\nLanguage, AutoML Tables',
      'AutoML\nTranslation, AutoML Video\nIntelligence, AutoML Vision, Document AI',
      ['Contact\nCenter AI', 32, 42, 'contact center ai artificial intelligence'],
      ['Contact Center\nAI Platform', 32, 42, 'contact center ai artificial intelligence platform'],
      ['Dialogflow\nEnterprise Edition', 34, 42],
      ['Agent Assist', 32, 42],
      ['AI Hub', 40, 42, 'ai hub artificial intelligence'],
      ['Advanced\nSolutions Lab', 36, 42],
      'Natural\nLanguage API, Vision\nAPI, Translation\nAPI, Media\nTranslation API, Speech-to-text, Text-to-Speech',
      'Cloud Video\nIntelligence API, Cloud\nInference API, Recommendations\nAI, Talent\nSolution, Cloud\nTPU, Cloud\nGPU',
    ],
  },
  {
    name: 'Compute',
    operation: 'Compute',
    words: icons('compute'),
    rows: [
      'Compute\nEngine, App\nEngine, Kubernetes\nEngine, Cloud\nFunctions, Cloud Run, Cloud\nGPU, Cloud\nTPU',
      'Container\nOptimized OS, Instance\nGroups, Shielded VMs, Preemptible\nVMs, Sole-Tenant\nNodes, Batch\nJobs',
      'VMware\nEngine, Bare Metal\nSolution, GKE\nOn-Prem',
    ],
  },
  {
    name: 'Data Analytics',
    title: 'Analytics',
    operation: 'DataAnalytics',
    words: icons('compute'),
    rows: [
      'BigQuery, BigQuery\nBI Engine, Dataflow, Dataproc, Dataproc\nMetastore, Pub/Sub, Cloud\nComposer, Data\nFusion',
      'Data\nCatalog, Dataplex, Dataprep, Datalab, Data\nStudio, Looker, Datastream, Analytics\nHub, Cloud Life\nSciences',
    ],
  },
  {
    name: 'Operations',
    operation: 'Operations',
    words: icons('operations'),
    rows: [
      'Cloud\nOperations, Monitoring, Logging, Error\nReporting, Trace, Profiler, Debugger, Cloud\nConsole, Cloud\nShell',
      'Cloud\nMobile App, Cloud\nAPIs, Deployment\nManager, Service\nCatalog, Billing, Cost\nManagement, Quotas, Recommender',
    ],
  },
  {
    name: 'Networking',
    operation: 'Networking',
    words: icons('networking'),
    rows: [
      'Virtual\nPrivate Cloud, Cloud Load\nBalancing, Cloud\nDNS, Cloud\nCDN, Media CDN, Cloud\nNAT, Cloud\nRouter',
      'Cloud\nRoutes, Cloud\nVPN, Cloud\nInterconnect, Dedicated\nInterconnect, Partner\nInterconnect, Cloud\nNetwork',
      'Cloud External\nIP Addresses, Cloud\nFirewall Rules, Cloud\nArmor, Network\nConnectivity Center, Network\nIntelligence Center',
      'Private Service\nConnect, Service\nDirectory, Traffic\nDirector, Network\nSecurity, Standard\nNetwork Tier, Premium\nNetwork Tier',
    ],
  },
  {
    name: 'CI CD',
    title: 'CI/CD',
    operation: 'CICD',
    words: icons('developer tools'),
    rows: [
      'Cloud\nBuild, Cloud\nDeploy, Artifact\nRegistry, Container\nRegistry, Container\nAnalysis, Source\nRepositories',
      'Cloud\nCode, Cloud\nWorkstations, SDK, Test Lab, Cloud\nScheduler, Cloud\nTasks, Tools for\nEclipse',
      'Tools for\nIntelliJ, Tools for\nVisual Studio, Tools for\nPowerShell, Gradle\nPlugin, Maven\nPlugin',
    ],
  },
  {
    name: 'Integration Services',
    operation: 'IntegrationServices',
    words: icons('integration services'),
    rows: [
      'Application\nIntegration, Connectors, Workflows, Eventarc, Pub/Sub, Cloud\nScheduler, Cloud\nTasks, API Gateway',
      'Cloud\nHealthcare API',
    ],
  },
  {
    name: 'API Management',
    operation: 'APIManagement',
    words: icons(`api management ${INTERFACE}`),
    rows: [
      ['API Analytics', 42, 19, `api analytics ${INTERFACE}`],
      ['API\nMonetization', 42, 42, `api monetization ${INTERFACE}`],
      ['Apigee\nSense', 42, 42],
      ['Cloud\nEndpoints', 42, 25],
      ['Developer\nPortal', 42, 29],
    ],
  },
  {
    name: 'Internet of Things',
    operation: 'InternetOfThings',
    words: icons('iot internet of things'),
    rows: [['Cloud\nIoT Core', 42, 42, 'cloud iot core internet of things']],
  },
  {
    name: 'Databases',
    operation: 'Databases',
    words: icons('databases'),
    rows: [
      ['Cloud\nBigtable', 38, 42],
      ['Cloud\nSpanner', 42, 38],
      ['Cloud\nSQL', 32, 42],
      ['Datastore', 42, 29],
      ['Firestore', 36, 42],
      ['Memorystore', 42, 42],
      ['BigQuery', 42, 42],
      ['AlloyDB', 39, 42, 'alloydb alloy database'],
      ['Database Migration\nService', 42, 42],
    ],
  },
  {
    name: 'Storage',
    operation: 'Storage',
    words: icons('storage'),
    rows: [
      ['Cloud\nStorage', 42, 34],
      ['Filestore', 42, 34],
      ['Persistent\nDisk', 34, 42],
      ['Data Transfer', 42, 35],
    ],
  },
  {
    name: 'Security',
    operation: 'Security',
    words: icons('security'),
    rows: [
      'Security Command\nCenter, Cloud\nIAM, Identity-Aware\nProxy, Identity\nPlatform, Cloud\nIdentity, Access Context\nManager',
      'Key Management\nService, Key Access\nJustifications, Cloud\nHSM, Secret\nManager, Certificate\nManager',
      'Certificate Authority\nService, Binary\nAuthorization, Data Loss\nPrevention API, Web Risk, reCAPTCHA\nEnterprise',
      'Phishing\nProtection, Security\nScanner, Chronicle, Assured\nWorkloads, Asset\nInventory, Cloud\nAudit Logs',
      'Policy\nAnalyzer, Resource\nManager, Managed Service for\nMicrosoft Active Directory, Titan\nSecurity Key',
    ],
  },
  {
    name: 'Serverless',
    operation: 'Serverless',
    words: icons('serverless'),
    rows: [
      ['Cloud\nFunctions', 42, 34],
      ['Cloud Run', 34, 42],
      ['App Engine', 42, 34],
      ['Cloud\nEndpoints', 42, 25],
      ['API Gateway', 42, 42, `api gateway ${INTERFACE}`],
    ],
  },
  {
    name: 'Migration',
    operation: 'Migration',
    words: SECURITY,
    rows: [
      ['Transfer\nAppliance', 42, 23],
      ['Migrate for\nCompute Engine', 42, 42],
      ['Migrate to\nContainers', 42, 40],
      ['Database Migration\nService', 42, 42],
      ['Storage Transfer\nService', 40, 42],
      ['Cloud Data\nTransfer', 42, 35],
      ['BigQuery Data\nTransfer Service', 42, 42],
    ],
  },
  {
    name: 'Hybrid and Multi Cloud',
    operation: 'HybridAndMultiCloud',
    words: SECURITY,
    rows: [
      ['Traffic\nDirector', 42, 42],
      ['Anthos', 42, 36],
      ['Anthos Clusters', 40, 42],
      ['Anthos Service\nMesh', 41, 42],
      ['Stackdriver', 42, 36],
    ],
  },
  {
    name: 'Open Source Icons',
    operation: 'OpenSourceIcons',
    words: SECURITY,
    rows: [
      ['Kubernetes', 42, 40],
      ['TensorFlow', 38, 42],
      ['Forseti\nSecurity', 40, 42],
      ['Istio', 27, 42],
    ],
  },
];
