/**
 * The icons for Google's products, by what their cards and palettes call them. Names that stand side by side in a
 * palette have different icons.
 */
const areas = [
  // People, devices and other things on cards
  `Application: application-brackets, Beacon: map-marker-radius, Circuit Board: developer-board, Database: database,
  Desktop: monitor, Desktop and Mobile: monitor-cellphone, Game: controller-classic, Gateway Icon: router-wireless,
  Laptop: laptop, Lightbulb: lightbulb, List: clipboard-list, Live: broadcast, Compute Engine Icon: server,
  Mobile Devices: tablet-cellphone, Payment: credit-card, Phone: cellphone, Record: card-account-details,
  Report: chart-box, Retail: storefront, Speaker: speaker, Storage: server-network, Stream: video, Users: account-group,
  Webcam: webcam`,
  // Kinds of services
  `Cache: lightning-bolt-circle, Queue: tray-full, Scheduled Tasks: calendar-clock, Batch: layers-triple,
  File System: folder-network, Repository: source-repository, Web Server: web, Application Server: application-cog,
  Virtual Machine: monitor-multiple, Container: cube-outline, Messaging: message-text, Search: magnify,
  Log: text-box-outline, Monitor: gauge, Security Service: shield-lock, Generic: hexagon, Blank: hexagon-outline`,
  // Computing
  `Compute Engine: chip, App Engine: rocket-launch, Kubernetes Engine: kubernetes, Cloud Functions: lightning-bolt,
  Cloud Run: fast-forward, Cloud GPU: expansion-card-variant, Cloud TPU: memory, Container Optimized OS:
  brand:googlecontaineroptimizedos, Shielded VMs: shield-check, Preemptible VMs: timer-sand, Sole-Tenant Nodes: server-security,
  VMware Engine: monitor-multiple, Bare Metal Solution: server, Batch Jobs: layers-triple, Instance Groups: server-plus,
  GKE On-Prem: office-building, Knative: brand:knative`,
  // Intelligence
  `Cloud Machine Learning: brain, Natural Language API: text-box-search, Vision API: eye, Translation API: translate,
  Speech-to-text: microphone-message, Text-to-Speech: account-voice, Jobs API: briefcase-search,
  Cloud Video Intelligence API: filmstrip, Advanced Solutions Lab: flask, Vertex AI: vector-triangle,
  AI Platform: head-cog, AI Platform Unified: vector-triangle, AI Platform Data Labeling Service: tag-text,
  AutoML: auto-fix, AutoML Natural Language: text-recognition, AutoML Tables: table-star, AutoML Translation: translate-variant,
  AutoML Video Intelligence: movie-star, AutoML Vision: eye-plus, Document AI: file-search, Recommendations AI: thumb-up,
  Contact Center AI: headset, Contact Center AI Platform: face-agent, Dialogflow Enterprise Edition: chat-processing,
  Dialogflow: chat-processing, Agent Assist: account-question, AI Hub: hub, Gemini: brand:googlegemini,
  Media Translation API: subtitles, Cloud Inference API: chart-bell-curve, Talent Solution: account-star`,
  // Management
  `Stackdriver: monitor-eye, Debugger: bug, Monitoring: chart-areaspline, Deployment Manager: sitemap, Logging: text-long,
  Cloud Console: view-dashboard, Error Reporting: alert-octagon, Cloud Shell: console, Trace: chart-gantt,
  Cloud Mobile App: cellphone-cog, Profiler: speedometer, Billing API: receipt-text, Billing: receipt-text, Cloud API: api,
  Cloud APIs: api, Cloud Operations: monitor-eye, Service Catalog: book-open-variant, Quotas: gauge, Cost Management: cash-multiple,
  Recommender: lightbulb-on`,
  // Networks
  `Virtual Private Cloud: cloud-lock, Cloud Interconnect: transit-connection-horizontal, Cloud Load Balancing: scale-balance,
  Cloud DNS: dns, Cloud CDN: earth, Cloud Network: lan, Cloud External IP Address: ip-network, Cloud External IP Addresses: ip-network,
  Cloud Routes: routes, Cloud Firewall Rules: wall-fire, Cloud VPN: tunnel, Cloud Router: router-network, Cloud Armor: shield-half-full,
  Standard Network Tier: arrow-left-right, Premium Network Tier: infinity, Partner Interconnect: handshake, Cloud NAT: call-split,
  Dedicated Interconnect: ethernet-cable, Network Connectivity Center: hub, Network Intelligence Center: radar,
  Private Service Connect: link-lock, Service Directory: notebook, Traffic Director: directions-fork, Network Security: shield-link-variant,
  Media CDN: play-network`,
  // Tools for developers
  `Cloud SDK: cloud-braces, Gradle App Enginge Plugin: cloud-braces, Cloud Source Repositories: cloud-braces,
  Maven App Engine Plugin: cloud-braces, Cloud Tools for Eclipse: cloud-braces, Cloud Tools for IntelliJ: cloud-braces,
  Cloud Test Lab: cloud-braces, Cloud Build: hammer-wrench, Cloud Tools for Visual Studio: microsoft-visual-studio,
  Cloud Tools for PowerShell: powershell, IDE Plugins: code-tags, Artifact Registry: archive, Container Registry: cube-unfolded,
  Cloud Deploy: rocket-launch, Cloud Code: xml, Cloud Scheduler: calendar-clock, Cloud Tasks: format-list-checks,
  Source Repositories: source-repository, SDK: toolbox, Gradle Plugin: brand:gradle, Maven Plugin: brand:apachemaven,
  Tools for Eclipse: brand:eclipseide, Tools for IntelliJ: brand:intellijidea, Tools for Visual Studio: microsoft-visual-studio,
  Tools for PowerShell: powershell, Test Lab: test-tube, Cloud Workstations: desktop-tower-monitor, Container Analysis: text-box-search,
  Firebase: brand:firebase`,
  // Data
  `BigQuery: brand:googlebigquery, Dataflow: brand:googledataflow, Dataproc: brand:googledataproc, Cloud Pub/Sub: brand:googlepubsub,
  Pub/Sub: brand:googlepubsub, Cloud Composer: brand:googlecloudcomposer, Data Catalog: book-search, Data Fusion: pipe,
  Dataplex: view-grid, Dataprep: table-edit, Datalab: notebook-edit, Data Studio: chart-pie, Looker: brand:looker,
  Dataproc Metastore: database-cog, Genomics: dna, Cloud Life Sciences: dna, Analytics Hub: share-variant, Datastream: waves,
  BigQuery BI Engine: chart-box, Cloud Storage: brand:googlecloudstorage, Persistent Disk: harddisk, Filestore: folder-network,
  Local SSD: expansion-card-variant, Backup and DR Service: backup-restore, Cloud Bigtable: brand:googlebigtable,
  Cloud Spanner: brand:googlecloudspanner, Cloud SQL: database, Datastore: nas, Firestore: fire, Memorystore: memory,
  AlloyDB: database-sync, Database Migration Service: database-arrow-right`,
  // Moving
  `Data Transfer: transfer, Cloud Data Transfer: transfer, Transfer Appliance: truck-fast, Migrate for Compute Engine: server-plus,
  Migrate to Containers: cube-send, Storage Transfer Service: archive-arrow-up, BigQuery Data Transfer Service: database-import,
  Migration Center: compass, Mainframe Connector: desktop-classic`,
  // Interfaces
  `API Analytics: chart-timeline-variant, API Monetization: cash-multiple, Apigee Sense: shield-search, Apigee API Platform: api,
  Apigee: api, Cloud Endpoints: link, Developer Portal: laptop-account, API Gateway: gate, Cloud Healthcare API: heart-pulse,
  Eventarc: transit-connection-variant, Workflows: sitemap, Application Integration: puzzle, Connectors: power-plug`,
  // Security
  `Cloud IAM: account-key, Identity-Aware Proxy: shield-account, Cloud Identity: card-account-details, Identity Platform: account-circle,
  Key Management Service: key, Key Access Justifications: key-alert, Cloud HSM: safe, Secret Manager: lock-question,
  Security Command Center: shield-star, Security Scanner: magnify-scan, Cloud Security Scanner: magnify-scan, Data Loss Prevention API: eye-off,
  Binary Authorization: certificate, Access Context Manager: shield-key, Certificate Authority Service: certificate-outline,
  Certificate Manager: file-certificate, Assured Workloads: check-decagram, Cloud Audit Logs: clipboard-text-clock, Resource Manager: file-tree,
  Asset Inventory: clipboard-list, Web Risk: web-remove, reCAPTCHA Enterprise: robot-off, Titan Security Key: usb-flash-drive,
  Managed Service for Microsoft Active Directory: folder-account, Security Key Enforcement: key-chain, Chronicle: brand:googlechronicle,
  Policy Analyzer: file-eye, Phishing Protection: hook-off`,
  // Several clouds and things
  `Anthos: hexagon-multiple, Anthos Clusters: hexagon-slice-6, Anthos Service Mesh: hexagon-multiple-outline,
  Anthos Config Management: cog-sync, Taffic Director: directions-fork, Cloud IoT Core: access-point-network, IoT Core: access-point-network,
  IoT Edge: chip, Edge TPU: memory, Cloud IoT Edge: chip, Things: lightbulb-group`,
  // Other brands
  `Kubernetes: kubernetes, TensorFlow: brand:tensorflow, Forseti Security: security, Istio: brand:istio,
  Apache Airflow: brand:apacheairflow, Apache Spark: brand:apachespark, Spinnaker: brand:spinnaker, Terraform: brand:terraform,
  Prometheus: brand:prometheus, Grafana: brand:grafana, Docker: brand:docker, Jenkins: brand:jenkins, gRPC: remote,
  Kubernetes Logo: kubernetes, TensorFlow Logo: brand:tensorflow, Forseti Logo: security, Istio Logo: brand:istio, Fastly: brand:fastly,
  AdMob: brand:googleadmob, Google Play Game Service: controller, Campaign Manager: brand:googlecampaignmanager360,
  Google Analytics: brand:googleanalytics, Google Ads: brand:googleads, Avere: set-top-box,
  Google Analytics 360: brand:googlemarketingplatform, Google Ad Manager: brand:googledisplayandvideo360, Google Cloud: brand:googlecloud`,
];

/**
 * Turns the text above into a lookup from name to icon, in the order of the text. Joining with a
 * comma and a space puts a separator between the last entry of one area and the first of the next,
 * as between "Webcam: webcam" and "Cache: lightning-bolt-circle". Collapsing white space has to
 * come before the split, since it turns a line break after a comma or a colon into the one space
 * that the separators need. An area must not end with a comma, which would stay on its last icon.
 * A name that occurs twice keeps its first place but takes the later icon.
 */
export const googleIcons: ReadonlyMap<string, string> = new Map(
  areas
    .join(', ')
    .replace(/\s+/g, ' ')
    .split(', ')
    .map(entry => {
      // The space after the colon matters: "Docker: brand:docker" gives "Docker" and
      // "brand:docker", because the second colon has no space behind it and stays in the icon. A
      // name may hold slashes or hyphens, as "Pub/Sub" does, but neither a comma nor a colon
      // followed by a space. An entry without a colon and a space would get undefined as its icon.
      const [name, icon] = entry.split(': ');
      return [name, icon];
    }),
);
