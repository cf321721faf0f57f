/** Further styles of the shapes that show icons, by shape name. */

const colors = 'strokeColor=#ffffff;fillColor=#ED7100;';
/**
 * The styles below name their icon by the name of a shape, and this one serves for all of them,
 * under prIcon, resIcon or grIcon.
 */
const star = 'qzgraph.basic.star';

/**
 * The first five issues pair a type with a priority, and four of them also with a status, so that
 * few samples cover all these values. The other eight types are drawn with neither, which makes 13
 * samples.
 */
export const iconStyles: Record<string, string[]> = {
  'qzgraph.aws4.productIcon': [`prIcon=${star};${colors}`, `prIcon=${star};strokeColor=#5A30B5;gradientColor=#945DF2;`],
  'qzgraph.aws4.resourceIcon': [`resIcon=${star};${colors}`],
  'qzgraph.aws4.group': [`grIcon=${star};`, `grIcon=${star};grStroke=0;strokeOpacity=50;`],
  'qzgraph.aws4.groupCenter': [`grIcon=${star};`],
  'qzgraph.aws4.group2': [`grIcon=${star};strokeColor=#00A4A6;`, `grIcon=${star};grIconSize=40;`],
  'qzgraph.cisco_safe.compositeIcon': [`resIcon=${star};strokeColor=#ffffff;fillColor=#A153A0;`],
  'qzgraph.atlassian.issue': [
    'issueType=story;issuePriority=blocker;issueStatus=inProgress;',
    'issueType=task;issuePriority=critical;issueStatus=todo;',
    'issueType=subTask;issuePriority=major;issueStatus=inReview;',
    'issueType=feature;issuePriority=minor;issueStatus=done;',
    'issueType=bug;issuePriority=trivial;',
    ...['techTask', 'epic', 'improvement', 'fault', 'change', 'access', 'purchase', 'itHelp'].map(
      type => `issueType=${type};`,
    ),
  ],
};
