/*
 * Builds sidebar entries for labelled container frames, one for each row of a fixed table. The
 * caller supplies the start of the icon style, the search words and whether stencil names carry a
 * set, so one table can serve several icon families. A row's icon becomes a child of its frame.
 */
import type { CellsEntry } from '../../editor/sidebar';

/** Frames of the older families, with an icon on the upper edge. */

/** The icon's name in the stencils of the third generation and, below its set, in those of the second. */
const rows: readonly (readonly [title: string, colour: string, icon?: string, set?: string])[] = [
  ['AWS Cloud', '#7D7C7C', 'cloud', 'non-service_specific'],
  ['Virtual Private Cloud', '#7D7C7C', 'virtual_private_cloud', 'non-service_specific'],
  ['Region', '#7D7C7C'],
  ['Availability Zone', '#F58534'],
  ['Security Group', '#E05243'],
  ['VPC Subnet', '#759C3E', 'permissions', 'administration_and_security'],
  ['Auto Scaling Group', '#F58534', 'auto_scaling', 'compute_and_networking'],
  ['EC2 Instance Contents', '#F58534', 'instance', 'compute_and_networking'],
  ['Elastic Beanstalk Container', '#F58534', 'beanstalk_application', 'deployment_and_management'],
  ['Server Contents', '#7D7C7C', 'traditional_server', 'non-service_specific'],
  ['Corporate Data Center', '#7D7C7C', 'corporate_data_center', 'non-service_specific'],
];

const FRAME =
  'rounded=1;arcSize=10;html=1;whiteSpace=wrap;container=1;collapsible=0;recursiveResize=0;pointerEvents=0;';

/** The style of an icon ends before its name. */
export const createFrames = (iconStyle: string, words: string, hasSets: boolean): CellsEntry[] =>
  rows.map(([title, colour, icon, set]) => {
    // Region, Availability Zone and Security Group are dashed for want of an icon, Auto Scaling
    // Group in spite of having one.
    const isDashed = !icon || icon === 'auto_scaling';
    // The cloud is "non-service_specific.cloud" with sets and "cloud" without. A row without an
    // icon gets no child, so its value here is not used.
    const iconName = hasSets ? `${set}.${icon}` : icon;
    // The frame begins 20 down and fills the rest of the 170. The icon is 40 high and raised by
    // 20, so it straddles the upper edge; it ends at 14 + 40 = 54, and the label starts at 56 to
    // clear it.
    return {
      title,
      tags: `${words} ${title}`,
      size: [200, 170],
      cells: [
        {
          value: title,
          style:
            `${FRAME}fillColor=none;strokeColor=${colour};fontColor=${colour};verticalAlign=top;align=left;` +
            `spacingLeft=${icon ? 56 : 6};${isDashed ? 'dashed=1;' : ''}`,
          at: [0, 20],
          size: [200, 150],
          children: icon
            ? [
                {
                  style: `${iconStyle}${iconName};fillColor=${colour};strokeColor=none;gradientColor=none;`,
                  anchor: [0, 0],
                  offset: [14, -20],
                  size: [40, 40],
                },
              ]
            : [],
        },
      ],
    };
  });
