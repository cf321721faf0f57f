/*
 * Holds the rows for the palettes of icons without labels, which gcpIcons.ts registers in this
 * order. createIcons splits the strings at each comma with a space and fits every product to a
 * square of 40; arrays carry their own width and height, which are used as written. As no label is
 * shown, names stay on one line and serve as the title of the entry and, in lower case, as the key
 * of its picture. A new product thus needs a picture under the same name, or filling its palette
 * throws.
 */
import { type IconCategory, INTERFACE } from './iconRows';

/**
 * Starts the search words of nearly all categories; the one for machine learning spells out a
 * shorter start of its own. The words of the product follow those of the category, so "Cloud Run"
 * is found by "gcp google cloud platform compute cloud run". Where a row gives words, they stand
 * in for the name, which is then not searched through these words: "API Analytics" lists "api" and
 * "analytics" again around the long form. The operation of a category is part of a method name
 * that callers use, so its capitals matter and it can't simply be rebuilt from the name.
 */
const PLATFORM = 'gcp google cloud platform';

/** Icons without labels, in the order of their palettes. */
export const plainCategories: readonly IconCategory[] = [
  {
    name: 'AI and Machine Learning',
    operation: 'AIandMachineLearning',
    words: 'gcp google ai artificial intelligence machine learning',
    rows: [
      'Cloud Machine Learning, AI Hub, AutoML Natural Language, AutoML Tables, AutoML Translation, AutoML Video Intelligence',
      'AutoML Vision, Natural Language API, Vision API, Translation API, Speech-to-text, Text-to-Speech',
      'Cloud Video Intelligence API, Cloud Inference API, Dialogflow Enterprise Edition, Recommendations AI, Jobs API',
      'Cloud TPU, Advanced Solutions Lab',
    ],
  },
  {
    name: 'API Management',
    operation: 'APIManagement',
    words: `${PLATFORM} api ${INTERFACE} management`,
    rows: [
      ['API Analytics', 40, 18, `api ${INTERFACE} analytics`],
      ['Apigee API Platform', 40, 40, `apigee api ${INTERFACE} platform`],
      ['Apigee Sense', 40, 40],
      ['API Monetization', 40, 40, `api ${INTERFACE} monetization`],
      ['Cloud Endpoints', 40, 24],
      ['Developer Portal', 40, 0.14 * 200],
    ],
  },
  {
    name: 'Compute',
    operation: 'Compute',
    words: `${PLATFORM} compute`,
    rows: [
      'Compute Engine, App Engine, Kubernetes Engine, Cloud Functions, Cloud Run, Cloud GPU, Container Optimized OS',
      'Shielded VMs, Preemptible VMs, Sole-Tenant Nodes, GKE On-Prem',
    ],
  },
  {
    name: 'Data Analytics',
    operation: 'DataAnalytics',
    words: `${PLATFORM} data analytics`,
    rows: [
      'BigQuery, Dataflow, Dataproc, Cloud Pub/Sub, Cloud Composer, Data Fusion, Data Catalog, Dataprep, Datalab',
      'Data Studio, Genomics',
    ],
  },
  {
    name: 'Databases',
    operation: 'Databases',
    words: `${PLATFORM} open source icon icons database`,
    rows: [
      ['Cloud BigTable', 36, 40],
      ['Cloud Spanner', 40, 36],
      ['Cloud SQL', 30, 40],
      ['Datastore', 40, 0.14 * 200, 'daastore color'],
      ['Firestore', 34, 40],
      ['MemoryStore', 40, 40],
    ],
  },
  {
    name: 'Developer Tools',
    operation: 'DeveloperTools',
    words: `${PLATFORM} developer tools`,
    rows: [
      'Cloud SDK, Cloud Build, Container Registry, Source Repositories, Cloud Scheduler, Cloud Tasks, Test Lab',
      'Gradle Plugin, Maven Plugin, Tools for Eclipse, Tools for IntelliJ, Tools for Visual Studio, Tools for PowerShell',
      'IDE Plugins',
    ],
  },
  {
    name: 'Expanded Product Card Icons',
    operation: 'ExpandedProductCardIcons',
    words: `${PLATFORM} expanded product card icons`,
    rows: [
      'Compute Engine, BigQuery, App Engine, Dataflow, Kubernetes Engine, Cloud Storage, Cloud Bigtable, Cloud Pub/Sub',
      'Cloud SQL',
    ],
  },
  {
    name: 'Generic',
    operation: 'Generic',
    words: `${PLATFORM} generic`,
    rows: [['Generic', 40, 40]],
  },
  {
    name: 'Hybrid and Multi Cloud',
    operation: 'HybridAndMultiCloud',
    words: `${PLATFORM} hydrid and multi cloud`,
    rows: [
      ['Taffic Director', 40, 40, 'traffic director'],
      ['Stackdriver', 40, 34],
    ],
  },
  {
    name: 'Security',
    operation: 'Security',
    words: `${PLATFORM} identity security`,
    rows: [
      'Cloud IAM, Identity-Aware Proxy, Cloud Identity, Key Management Service, Cloud HSM, Security Command Center',
      'Cloud Security Scanner, Data Loss Prevention API, Binary Authorization, Access Context Manager, Resource Manager',
      'Security Key Enforcement, Titan Security Key, Phishing Protection, Cloud Audit Logs',
    ],
  },
  {
    name: 'Internet of Things',
    operation: 'InternetofThings',
    words: `${PLATFORM} internet of things`,
    rows: [['IoT Core', 40, 40, 'iot internet of things core']],
  },
  {
    name: 'Management Tools',
    operation: 'ManagementTools',
    words: `${PLATFORM} management tools`,
    rows: [
      'Monitoring, Logging, Error Reporting, Trace, Debugger, Profiler, Deployment Manager, Cloud Console, Cloud Shell',
      'Cloud Mobile App, Cloud APIs, Billing API, Service Catalog',
    ],
  },
  {
    name: 'Migration',
    operation: 'Migration',
    words: `${PLATFORM} migration`,
    rows: [['Transfer Appliance', 40, 22]],
  },
  {
    name: 'Networking',
    operation: 'Networking',
    words: `${PLATFORM} networking`,
    rows: [
      'Virtual Private Cloud, Cloud Load Balancing, Cloud DNS, Cloud CDN, Cloud NAT, Cloud Router, Cloud Routes, Cloud VPN',
      'Dedicated Interconnect, Partner Interconnect, Cloud Network, Cloud External IP Addresses, Cloud Firewall Rules',
      'Cloud Armor, Standard Network Tier, Premium Network Tier, Network Intelligence Center, Service Directory',
    ],
  },
  {
    name: 'Open Source Icons',
    operation: 'OpenSourceIcons',
    words: `${PLATFORM} open source icon icons`,
    rows: [
      'Kubernetes, TensorFlow, Forseti Security, Istio, Knative, Apache Airflow, Apache Spark, Spinnaker, Terraform, Docker',
      'Jenkins, Prometheus, Grafana',
    ],
  },
  {
    name: 'Storage',
    operation: 'Storage',
    words: `${PLATFORM} open source icon icons storage`,
    rows: [
      ['Cloud Storage', 40, 32],
      ['Filestore', 40, 32],
      ['Persistent Disk', 32, 40],
    ],
  },
];
