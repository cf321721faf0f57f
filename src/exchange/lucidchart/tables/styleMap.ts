/*
 * Gives the style for a class name in two independent ways. styleMap knows classes by their full
 * names; its source lists the classes under their style, so that a style shared by many is written
 * once, and is turned round when the module loads. findIconStyle handles families whose class
 * names end in the name of an icon: the family's pattern cuts off the prefix, findIcon looks up
 * the rest in the family's set, and a coloured tile stands in where nothing is found. Classes
 * listed under cs get a marker instead of a real style, which isComposite compares with.
 */
import { findIcon } from './findIcon';

// The parts that styles are put together from

const c = 'verticalLabelPosition=bottom;verticalAlign=top;fillColor=#036897;strokeColor=#ffffff';
/**
 * Ends in a dot, so the set and the shape must follow at once: with "basic.heart" it gives
 * "shape=qzgraph.basic.heart".
 */
const s = 'shape=qzgraph.';
/**
 * Ends open too. The families below add their set, such as "azure.", and findIconStyle then adds
 * the icon.
 */
const ssAzure = 'verticalLabelPosition=bottom;verticalAlign=top;strokeColor=none;shape=qzgraph.';
/** Marks what the builder of composite shapes makes. */
export const cs = 'qzCompositeShape';
/**
 * Ends in a folder, so a file name has to follow directly, as "Virtual_Machine.svg" does.
 */
const azur19 = 'image;aspect=fixed;html=1;points=[];align=center;verticalAlign=top;image=img/lib/mscae/';
/**
 * Holds the set already, so the icon's name is all that is missing: "compute_engine" makes the
 * shape "qzgraph.gcp2.compute_engine".
 */
const gcpIcon = 'html=1;verticalLabelPosition=bottom;verticalAlign=top;strokeColor=none;shape=qzgraph.gcp2.';
/**
 * Here the shape is the same for the whole family and the icon is the value of prIcon, which is
 * why the string has to end in "prIcon=".
 */
const kupIcon =
  'html=1;verticalLabelPosition=bottom;verticalAlign=top;strokeColor=none;shape=qzgraph.kubernetes.icon;prIcon=';
/**
 * Puts the label under the shape instead of inside it. Like the other parts it has no semicolon at
 * its end, so whoever joins it to more keys must write one.
 */
const BELOW = 'verticalLabelPosition=bottom;verticalAlign=top';
/**
 * The perimeter belongs to the shape: it lets edges end on the drawn outline. Without it they
 * would stop at the rectangle around the shape. The same holds for the three parts that follow.
 */
const ELLIPSE = 'ellipse;perimeter=ellipsePerimeter';
const PARALLELOGRAM = 'shape=parallelogram;perimeter=parallelogramPerimeter';
const TRAPEZOID = 'shape=trapezoid;perimeter=trapezoidPerimeter';
const HEXAGON = 'shape=hexagon;perimeter=hexagonPerimeter2';
/**
 * The arc is a percentage of the shorter side here, so 50 rounds the ends to half circles at any
 * size. Styles with absoluteArcSize=1 give a fixed measure instead.
 */
const PILL = 'rounded=1;arcSize=50';
const CYLINDER = 'shape=cylinder3;size=12;boundedLbl=1';
const TEXT = 'text;strokeColor=none;fillColor=none';
const TASK = `${s}bpmn.task;rectStyle=rounded;size=10`;
/**
 * Ends in an open key, so the kind of outline must come right after it: "end" gives "outline=end".
 * Further keys can go only behind that value.
 */
const EVENT = `${s}bpmn.event;perimeter=ellipsePerimeter;${BELOW};symbol=general;outline=`;

/** Styles, with the classes that have them. */
const styles: Readonly<Record<string, string>> = {
  '': `RectangleBlock DefaultSquareBlock ProcessBlock DFDExternalEntityBlock DFDExternalEntityBlock2 UMLObjectBlock
    UMLInstanceBlock HotspotBlock BPMNTask2 WFRectangleBlock`,
  [TEXT]: 'DefaultTextBlock DefaultTextBlockNew TextBlock UMLTextBlock DefaultCommentBlock',
  'strokeColor=none;fillColor=#fff7a1;shadow=1': 'DefaultStickyNoteBlock StickyNoteBlock StickyNote2Block',
  'shape=note;size=15': 'DefaultNoteBlock DefaultNoteBlockV2 NoteBlock UMLNoteBlock UMLNoteBlockV2',
  'shape=image;imageAspect=0': 'UserImage2Block ImageSearchBlock2 ImageBlock',
  'rounded=1;absoluteArcSize=1;arcSize=6': 'RoundedRectangleBlock AlternateProcessBlock UMLActivityBlock MindMapBlock',

  [PILL]: 'TerminatorBlock TerminatorBlockV2 PillBlock MindMapStadiumBlock',
  'rhombus;perimeter=rhombusPerimeter': 'DecisionBlock DiamondBlock UMLDecisionBlock ERDRelationshipBlock',
  'shape=document;boundedLbl=1': 'DocumentBlock',
  [`${s}flowchart.multi-document`]: 'MultiDocumentBlock',
  [PARALLELOGRAM]: 'DataBlock DataBlockNew InputOutputBlock ParallelogramBlock',
  [CYLINDER]: 'DatabaseBlock DatabaseBlock2 CylinderBlock BPMNDataStore BPMNDataStoreBlock',
  'shape=process': 'PredefinedProcessBlock SubroutineBlock',
  'shape=manualInput': 'ManualInputBlock',
  [`${TRAPEZOID};direction=west`]: 'ManualOperationBlock ManualOperationBlockNew',
  [HEXAGON]: 'PreparationBlock HexagonBlock',
  'shape=delay': 'DelayBlock',
  'shape=display': 'DisplayBlock',
  'shape=dataStorage': 'StoredDataBlock',
  'shape=internalStorage': 'InternalStorageBlock',
  [`${s}flowchart.direct_data`]: 'DirectAccessStorageBlock',
  'shape=tape': 'PaperTapeBlock',
  'shape=card': 'CardBlock',
  'shape=loopLimit': 'LoopLimitBlock',
  'shape=offPageConnector': 'OffPageLinkBlock OffPageConnectorBlock',
  [`triangle;direction=south`]: 'MergeBlock',
  'shape=orEllipse;perimeter=ellipsePerimeter': 'OrBlock',
  'shape=sumEllipse;perimeter=ellipsePerimeter': 'SummingJunctionBlock',
  'shape=curlyBracket;rounded=1': 'BraceBlock BraceNoteBlock',
  'shape=partialRectangle;right=0;fillColor=none': 'TextAnnotationBlock BPMNTextAnnotation BPMNTextAnnotationBlock',

  [ELLIPSE]: `EllipseBlock CircleBlock ConnectorBlock UMLUseCaseBlock DFDProcessBlock DFDProcessBlock2
    ERDAttributeBlock MindMapCircle`,
  'triangle;direction=north': 'IsoscelesTriangleBlock TriangleBlock',
  [`${s}basic.right_triangle`]: 'RightTriangleBlock',
  [TRAPEZOID]: 'TrapezoidBlock',
  [`${s}basic.pentagon`]: 'PentagonBlock',
  [`${s}basic.octagon`]: 'OctagonBlock',
  [`${s}basic.star`]: 'PolyStarBlock StarBlock',
  [`${s}basic.heart`]: 'HeartBlock',
  'shape=cross': 'CrossBlock',
  'ellipse;shape=cloud': 'CloudBlock MindMapCloud NET_Cloud',
  'shape=cube;size=10': 'CubeBlock UMLNodeBlock',
  'shape=callout;boundedLbl=1;perimeter=calloutPerimeter': 'CalloutBlock CalloutSquareBlock',
  'shape=singleArrow': 'SingleArrowBlock',
  'shape=doubleArrow': 'DoubleArrowBlock',

  [`shape=umlActor;${BELOW}`]: 'UMLActorBlock ActorBlock',
  'shape=component;spacingLeft=20': 'UMLComponentBlock UMLComponentBoxBlock UMLComponentBoxBlockV2',
  'shape=folder;tabWidth=50;tabHeight=16;tabPosition=left': 'UMLPackageBlock UMLPackageBlockV2',
  'shape=umlState;rounded=1;absoluteArcSize=1;arcSize=10': 'UMLStateBlock UMLCompositeStateBlock',
  [`${ELLIPSE};fillColor=#000000`]: 'UMLStartBlock',
  'shape=endState;perimeter=ellipsePerimeter;fillColor=#000000': 'UMLEndBlock',
  'fillColor=#000000': 'UMLHForkJoinBlock UMLVForkJoinBlock',
  'shape=umlLifeline;perimeter=lifelinePerimeter;container=1;collapsible=0': 'UMLLifelineBlock UMLLifelineBlockV2',
  'shape=umlFrame;pointerEvents=0': 'UMLAlternativeBlock UMLOptionLoopBlock UMLFrameBlock',
  [`ellipse;shape=umlEntity;${BELOW}`]: 'UMLEntityBlock',
  [`ellipse;shape=umlControl;${BELOW}`]: 'UMLControlBlock UMLControlBlockV2',
  [`shape=umlBoundary;${BELOW}`]: 'UMLBoundaryBlock UMLBoundaryBlockV2',
  [`shape=umlDestroy;${BELOW}`]: 'UMLDeletionBlock',
  [`shape=requiredInterface;${BELOW}`]: 'UMLRequiredInterfaceBlock',
  [`${ELLIPSE};${BELOW}`]: 'UMLProvidedInterfaceBlock UMLInterfaceBlock',

  [TASK]: 'BPMNActivity BPMNActivityBlock BPMNTask',
  [`${EVENT}standard`]: 'BPMNEvent BPMNEventBlock BPMNStartEvent',
  [`${EVENT}end`]: 'BPMNEndEvent',
  [`${s}bpmn.gateway;perimeter=rhombusPerimeter;${BELOW};outline=none;symbol=exclusiveGw`]:
    'BPMNGateway BPMNGatewayBlock',
  [`${s}bpmn.data;size=12;${BELOW}`]: 'BPMNDataObject BPMNDataObjectBlock',
  [`${s}bpmn.conversation;perimeter=hexagonPerimeter2;${BELOW}`]: 'BPMNConversation BPMNConversationBlock',
  'rounded=1;dashed=1;dashPattern=8 4 1 4;fillColor=none;pointerEvents=0': 'BPMNGroup BPMNGroupBlock',
  'shape=partialRectangle;left=0;right=0': 'DFDDataStoreBlock DFDDataStoreBlock2',

  [`${s}floorplan.wall`]: 'fpWall',
  [`${s}floorplan.room`]: 'fpRoom fpRoomBlock',
  [`${s}floorplan.window`]: 'fpWindow',
  [`${s}floorplan.doorRight`]: 'fpDoor',
  [`${s}floorplan.stairs`]: 'fpStairs',

  [`${azur19}Virtual_Machine.svg`]: 'AzureVirtualMachine AzureVirtualMachineBlock',

  [cs]: `UMLClassBlock UMLMultiplicityClassBlock UMLEntityClassBlock ERDEntityBlock ERDEntityBlock2 ERDEntityBlock3
    ERDEntityBlock4 AdvancedSwimLaneBlock AdvancedSwimLaneBlockRotated SwimLaneBlock SwimLaneBlockRotated
    UMLSwimLaneBlock UMLSwimLaneBlockV2 BPMNAdvancedPoolBlock BPMNAdvancedPoolBlockRotated BPMNPool NET_Ethernet`,
};

/** The style of each class that has one of its own. */
export const styleMap: ReadonlyMap<string, string> = new Map(
  Object.entries(styles).flatMap(([style, classes]) =>
    classes.split(/\s+/).map((name): [string, string] => [name, style]),
  ),
);

/** Families with an icon for each class, which is named like it. */
const families: readonly { pattern: RegExp; prefix: string; package: string; color: string }[] = [
  { pattern: /^(?:Kubernetes|KUP)(.+)/, prefix: kupIcon, package: 'kubernetes', color: '#2875E2' },
  { pattern: /^GCP(?:Icon)?(.+)/, prefix: gcpIcon, package: 'gcp2', color: '#4284F3' },
  {
    pattern: /^(?:AWS19|AWS|Amazon)_?(.+)/,
    prefix: `${ssAzure}aws3.`,
    package: 'aws3',
    color: '#F58534',
  },
  { pattern: /^Azure(.+)/, prefix: `${ssAzure}azure.`, package: 'azure', color: '#0079D6' },
  {
    pattern: /^(?:NET_|Cisco)(.+)/,
    prefix: `${c};${s}networks.`,
    package: 'networks',
    color: '#036897',
  },
  { pattern: /^iOS(.+)/, prefix: `${s}ios.`, package: 'ios', color: '#FFFFFF' },
];

/** The style of an icon; a tile in the colours of the family where there is no such icon. */
export function findIconStyle(className: string): string | undefined {
  // The prefixes exclude one another, so no class fits two families and their order doesn't
  // matter.
  for (const { pattern, prefix, package: name, color } of families) {
    // The group holds what follows the prefix: "GCPIconBigQuery" and "GCPBigQuery" both leave
    // "BigQuery". In the pattern for AWS the longer "AWS19" is tried before "AWS"; the other way
    // round, "AWS19_Lambda" would leave "19_Lambda".
    const rest = pattern.exec(className)?.[1];
    if (!rest) continue;
    // The lookup ignores case, underscores and a trailing "Block" or version, and returns the name
    // as the set spells it. "GCPComputeEngineBlock2" leaves "ComputeEngineBlock2", which is sought
    // as "computeengine" and can come back as "compute_engine".
    const icon = findIcon(name, rest);
    // The prefix ends where the icon's name belongs, so the two are joined without a separator.
    // The tile keeps the label below, as with the icons.
    return icon
      ? `${prefix}${icon};fillColor=${color}`
      : `rounded=1;absoluteArcSize=1;arcSize=6;${BELOW};fillColor=${color};strokeColor=none`;
  }
  // Reached only by a class of no family. A known family with an unknown icon has returned its
  // tile before, so undefined doesn't mean that an icon is lacking.
  return undefined;
}
