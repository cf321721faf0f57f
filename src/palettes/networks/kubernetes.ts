import { registerPalettes, type ShapeEntry } from '../../editor/sidebar';
import { toStencilName } from '../parts/stencilNames';

const STYLE =
  'aspect=fixed;sketch=0;html=1;dashed=0;whitespace=wrap;verticalLabelPosition=bottom;verticalAlign=top;' +
  'fillColor=#2875E2;strokeColor=#ffffff;points=[[0.005,0.63,0],[0.1,0.2,0],[0.9,0.2,0],[0.5,0,0],[0.995,0.63,0],' +
  '[0.72,0.99,0],[0.5,1,0],[0.28,0.99,0]];shape=qzgraph.kubernetes.icon;prIcon=';

/** The parts of a cluster, from its machines to the rules in it. */
const resources = [
  ...['Master', 'Node', 'API Server', 'Scheduler', 'Controller Manager', 'Cloud Controller Manager', 'Etcd'],
  ...['Kubelet', 'Kube Proxy', 'Namespace', 'Pod', 'Deployment', 'Replica Set', 'Stateful Set', 'Daemon Set', 'Job'],
  ...['Cron Job', 'Service', 'Ingress', 'Endpoint', 'Network Policy', 'Config Map', 'Secret', 'Volume'],
  ...['Persistent Volume', 'Persistent Volume Claim', 'Storage Class', 'Horizontal Pod Autoscaler', 'Limits', 'Quota'],
  ...['User', 'Group', 'Service Account', 'Role', 'Role Binding', 'Cluster Role', 'Cluster Role Binding'],
  ...['Pod Security Policy', 'Custom Resource Definition'],
];

const createEntries = (): ShapeEntry[] =>
  resources.map(title => {
    const name = toStencilName(title);
    return {
      title,
      style: `${STYLE}${name};`,
      size: [50, 48],
      tags: ['qzgraph.kubernetes', name, 'kubernetes cluster'],
    };
  });

registerPalettes({
  id: 'kubernetes',
  operation: 'addKubernetesPalette',
  title: 'Kubernetes',
  group: 'cloud',
  palettes: [{ title: 'Kubernetes', entries: createEntries }],
});
