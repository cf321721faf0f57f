/*
 * Describes the flat phone widgets as templates for a palette. A kit function makes widgets of one
 * shape, while bars, lists and dialogs are composed from a carrier cell and parts placed on it.
 * Small local builders make icons, buttons, tabs, settings rows and message bubbles, and share a
 * few colours and style fragments so that the widgets look alike. Parts are listed from back to
 * front: a background has to come before the icon or text that stands on it. Where a fragment is
 * extended, the appended keys are meant to override the earlier ones.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { composed, FRAME, icon, kit, label, part, series } from '../parts/interfaceParts';

/**
 * The kit adds these words by itself; composed widgets have to name them in their own word list.
 */
const WORDS = 'ios iphone mockup mobile phone app user interface';
/**
 * The accent colour: links, selected items, active icons and the bubble of a sent message take it.
 */
const BLUE = '#0080F0';
const LINE = '#A0A0A0';
/**
 * Fill of the navigation, tab, status and address bars, slightly darker than the white surface.
 */
const PALE = '#F7F7F7';
/**
 * Bars and lists span this width, and fields use WIDTH - 16 to keep 8 free on either side. Some
 * parts have fixed positions, such as the refresh sign at 153, and would not follow a change.
 */
const WIDTH = 175;

const widget = kit('qzgraph.ios7ui', '', WORDS);
/**
 * Carrier for widgets whose parts draw the whole surface themselves, such as the action sheet, the
 * picker and the settings.
 */
const GROUP = 'html=1;shape=qzgraph.ios7ui.anchor;';
const shape = (name: string): string => `html=1;shadow=0;dashed=0;whiteSpace=wrap;shape=qzgraph.ios7ui.${name};`;
/**
 * White area with thin grey lines. Bars append a fill of their own, which has to come last to
 * replace the white.
 */
const SURFACE = `${shape('horLines')}fillColor=#ffffff;strokeColor=#d0d0d0;fontColor=#222222;fontSize=9;`;
/**
 * Left-aligned variant for list rows; a settings row raises the spacing to 30 to make room for its
 * icon.
 */
const ROW = `${SURFACE}align=left;spacingLeft=10;`;
/**
 * Small grey text, unlike the constant of the same name in the older phone palette, which holds
 * two fills.
 */
const GREY = 'fontSize=8;fontColor=#888888;';

/**
 * A square icon from the ios7 set, in the accent colour unless another is given. One number serves
 * as width and height.
 */
const sign = (name: string, at: [number, number], size: number, colour = BLUE): VertexTemplate =>
  icon(name, at, size, colour, 'ios7.icons');

/**
 * Kept apart because the magnifier copies it and extends its style. Its own position is zero, as
 * anchor and offset place the copy: the offset of -4.5 is half the size of 9, which centres it at
 * half the height of the field.
 */
const search = sign('search', [0, 0], 9, '#999999');
/** It keeps its size and its distance from the text behind it, however wide the field becomes. */
const magnifier: VertexTemplate = {
  ...search,
  style: `${search.style}resizeWidth=0;resizeHeight=0;`,
  anchor: [0, 0.5],
  offset: [4, -4.5],
};

/**
 * The style argument goes last so that callers can replace the defaults: the search field passes
 * rSize=4 after the 7 set here, along with a smaller font and grey text aligned to the left.
 */
const button = (text: string, at: [number, number], size: [number, number], style = ''): VertexTemplate =>
  part(
    `${shape('rrect')}rSize=7;fillColor=#ffffff;strokeColor=none;fontSize=11;fontColor=${BLUE};${style}`,
    at,
    size,
    text,
  );

/** Pages of an app, below the screen; the first one is shown. */
const tabBar = (tabs: readonly (readonly [icon: string, text: string])[]) =>
  composed(
    'iOS Tab Bar',
    `${WORDS} navigation bottom`,
    `${SURFACE}fillColor=${PALE};`,
    [WIDTH, 30],
    [
      ...tabs.flatMap(([name, text], i) => {
        // Tabs share the width equally: five tabs get 35 each. The first is drawn in the accent
        // colour as the selected one, the others in grey.
        const [width, colour] = [WIDTH / tabs.length, i ? '#888888' : BLUE];
        // Subtracting 7, half the icon size of 14, centres the icon in its tab: it starts at 10.5
        // in the first and at 45.5 in the second. The icon ends at 3 + 14 = 17, where the label
        // begins.
        return [
          sign(name, [width * (i + 0.5) - 7, 3], 14, colour),
          label(text, [width * i, 17], [width, 12], `align=center;fontSize=6;fontColor=${colour};`),
        ];
      }),
    ],
  );

/**
 * One settings row of 25, as five parts. The row comes first, then the coloured tile, then the
 * white sign on it; another order would hide the sign. The tile of 15 leaves 5 above and below,
 * and the sign of 10 sits 2.5 inside the tile: for i = 2 they start at 55 and 57.5. The value ends
 * at 162, just before the chevron at 165, and may be an empty string, as for the notifications.
 * The index must count up from 0 without gaps, as it alone sets the height.
 */
const setting = (name: string, colour: string, text: string, value: string, i: number): VertexTemplate[] => [
  part(`${ROW}spacingLeft=30;`, [0, 25 * i], [WIDTH, 25], text),
  part(`${shape('rrect')}rSize=3;fillColor=${colour};strokeColor=none;`, [8, 25 * i + 5], [15, 15]),
  sign(name, [10.5, 25 * i + 7.5], 10, '#ffffff'),
  label(value, [100, 25 * i], [62, 25], `${GREY}align=right;`),
  part(`html=1;shape=qzgraph.ios7.misc.more;strokeColor=#c4c4c4;`, [WIDTH - 10, 25 * i + 9], [4, 7]),
];

/**
 * Both bubbles use one shape. An own message is mirrored, and its extra spacing of 10 moves from
 * the left to the right side with it.
 */
const bubble = (title: string, isOwn: boolean) =>
  widget(
    title,
    'callout',
    [120, 40],
    isOwn
      ? `flipH=1;fillColor=${BLUE};strokeColor=none;fontColor=#ffffff;fontSize=9;whiteSpace=wrap;spacingRight=10;`
      : 'fillColor=#E5E5EA;strokeColor=none;fontColor=#222222;fontSize=9;whiteSpace=wrap;spacingLeft=10;',
    `chat message speech ${isOwn ? 'sent' : 'received'}`,
    'Message',
  );

/**
 * Positions in the composed widgets are worked out by hand, so a changed size has to be carried
 * through to the neighbours. In the action sheet three rows of 30 end at 90 and the cancel button
 * starts at 96, which gives the height of 126. In the incoming call a sign of 18 sits 8.5 inside a
 * circle of 35, so it is centred, and the second pair stands 80 further right. The alert's
 * dividing lines are cells with a thickness of 0.5.
 */
export const ui = [
  widget(
    'iOS Phone',
    'phone',
    [200, 400],
    `${FRAME}fillColor=#ffffff;strokeColor=#c0c0c0;`,
    'iphone device body frame',
  ),
  widget(
    'iOS Status Bar',
    'appBar',
    [WIDTH, 15],
    `fillColor=${PALE};strokeColor=#222222;fillColor2=#222222;`,
    'signal battery wifi',
  ),
  composed(
    'iOS Navigation Bar',
    `${WORDS} title back`,
    `${SURFACE}fillColor=${PALE};fontStyle=1;fontSize=11;`,
    [WIDTH, 30],
    [
      part('html=1;shape=qzgraph.ios7.misc.more;flipH=1;strokeWidth=2;strokeColor=#0080F0;', [8, 9], [6, 12]),
      label('Back', [18, 0], [40, 30], `fontSize=10;fontColor=${BLUE};`),
      label('Title', [58, 0], [60, 30], 'align=center;fontSize=11;fontStyle=1;fontColor=#222222;'),
      label('Edit', [127, 0], [40, 30], `align=right;fontSize=10;fontColor=${BLUE};`),
    ],
  ),
  tabBar([
    ['star', 'Favorites'],
    ['clock', 'Recents'],
    ['contact', 'Contacts'],
    ['keypad', 'Keypad'],
    ['voicemail', 'Voicemail'],
  ]),
  ...['On', 'Off'].map(state =>
    widget(
      `iOS Switch ${state}`,
      'onOffButton',
      [32, 20],
      `buttonState=${state.toLowerCase()};fillColor=#38D145;strokeColor=#38D145;fillColor2=#ffffff;strokeColor2=#aaaaaa;`,
      'toggle',
    ),
  ),
  widget(
    'iOS Slider',
    'slider',
    [150, 10],
    `barPos=60;strokeColor=${BLUE};fillColor=#ffffff;strokeColor2=#a0a0a0;`,
    'range',
  ),
  widget(
    'iOS Slider with Track',
    'slider2',
    [150, 10],
    `barPos=40;handleSize=10;strokeColor=${BLUE};strokeWidth=2;fillColor=#ffffff;`,
    'range',
  ),
  widget(
    'iOS Download Bar',
    'downloadBar',
    [150, 30],
    `buttonText=;barPos=60;fillColor=#dddddd;strokeColor=${BLUE};fontSize=8;fontStyle=1;fontColor=#222222;` +
      'verticalAlign=top;spacingTop=-5;',
    'progress loading',
    'Downloading 2 of 6',
  ),
  widget(
    'App Icon',
    'icon',
    [30, 30],
    'buttonText=;strokeColor=none;fontSize=8;fontStyle=1;fontColor=#ffffff;',
    'application',
    'App',
  ),
  composed(
    'iOS Segmented Control',
    `${WORDS} button bar tabs`,
    GROUP,
    [150, 20],
    [
      ...['leftButton', '', 'rightButton'].map((name, i) =>
        part(
          `html=1;whiteSpace=wrap;${name ? `shape=qzgraph.ios7ui.${name};rSize=3;` : ''}strokeColor=${BLUE};fontSize=8.5;` +
            (i ? `fillColor=#ffffff;fontColor=${BLUE};` : `fillColor=${BLUE};fontColor=#ffffff;`),
          [50 * i, 0],
          [50, 20],
          `Button ${i + 1}`,
        ),
      ),
    ],
  ),
  widget('iOS Page Dots', 'pageControl', [50, 5], `fillColor=${BLUE};strokeColor=#cccccc;`, 'page control pager'),
  widget(
    'iOS Icon Grid',
    'iconGrid',
    [150, 260],
    'gridSize=4,7;fillColor=#d8d8d8;strokeColor=none;',
    'apps home screen',
  ),
  composed(
    'iOS Search Bar',
    `${WORDS} find field`,
    `${SURFACE}fillColor=#e8e8ea;strokeColor=none;`,
    [WIDTH, 25],
    [
      {
        ...button(
          'Search',
          [8, 4],
          [WIDTH - 16, 17],
          'rSize=4;fontSize=9;fontColor=#999999;align=left;spacingLeft=16;',
        ),
        children: [magnifier],
      },
    ],
  ),
  composed(
    'iOS Address Bar',
    `${WORDS} url browser web page`,
    `${SURFACE}fillColor=${PALE};`,
    [WIDTH, 25],
    [
      button('example.com', [8, 4], [WIDTH - 16, 17], 'rSize=4;fillColor=#dedee0;fontSize=9;fontColor=#222222;'),
      sign('refresh', [153, 8], 9),
    ],
  ),
  composed(
    'iOS Action Sheet',
    `${WORDS} dialog menu options`,
    GROUP,
    [WIDTH, 126],
    [
      part(
        `${shape('topButton')}rSize=7;fillColor=${PALE};strokeColor=#e0e0e0;${GREY}`,
        [0, 0],
        [WIDTH, 30],
        'Choose an action',
      ),
      part(`${SURFACE}fontSize=11;fontColor=${BLUE};`, [0, 30], [WIDTH, 30], 'Action'),
      part(
        `${shape('bottomButton')}rSize=7;fillColor=#ffffff;strokeColor=#e0e0e0;fontSize=11;fontColor=#ff3b30;`,
        [0, 60],
        [WIDTH, 30],
        'Delete',
      ),
      button('Cancel', [0, 96], [WIDTH, 30], 'strokeColor=#e0e0e0;fontStyle=1;'),
    ],
  ),
  widget(
    'iOS Action Dialog',
    'actionDialog',
    [150, 70],
    'mainText=Main Text;subText=Sub Text;textSize=11;fillColor=#ffffff;strokeColor=none;',
    'popup options',
  ),
  composed(
    'iOS Alert',
    `${WORDS} dialog message popup`,
    `${shape('rrect')}rSize=7;fillColor=#ffffff;strokeColor=#d0d0d0;`,
    [140, 85],
    [
      label('Title', [5, 8], [130, 16], 'align=center;fontSize=11;fontStyle=1;fontColor=#222222;'),
      label('Message text', [10, 24], [120, 30], 'align=center;fontSize=9;fontColor=#222222;'),
      part(`${SURFACE}strokeColor=#d0d0d0;fillColor=#d0d0d0;`, [0, 59], [140, 0.5]),
      label('Cancel', [0, 60], [70, 25], `align=center;fontSize=10;fontColor=${BLUE};`),
      label('OK', [70, 60], [70, 25], `align=center;fontSize=10;fontStyle=1;fontColor=${BLUE};`),
      part('html=1;strokeColor=none;fillColor=#d0d0d0;', [69.75, 59], [0.5, 26]),
    ],
  ),
  composed(
    'iOS Picker',
    `${WORDS} wheel select date time`,
    GROUP,
    [WIDTH, 100],
    [
      ...series(['Option 1', 'Option 2', 'Option 3', 'Option 4', 'Option 5'], {
        size: [WIDTH, 20],
        step: [0, 20],
        // The middle of five rows, i = 2, is the selected one, with lines and the largest font.
        // The remainder of i by 4 is 0 for the outermost rows 0 and 4, which get 8, while rows 1
        // and 3 get 10, so the text shrinks away from the middle.
        style: i =>
          i === 2
            ? `${shape('horLines')}strokeColor=${LINE};strokeWidth=2;fillColor=#ffffff;fontSize=12;fontColor=#222222;`
            : `html=1;strokeColor=none;fillColor=#ffffff;fontSize=${i % 4 ? 10 : 8};fontColor=#888888;`,
      }),
    ],
  ),
  composed(
    'iOS Settings',
    `${WORDS} options preferences list`,
    GROUP,
    [WIDTH, 100],
    [
      ...setting('airplane', '#FF9500', 'Airplane Mode', 'Off', 0),
      ...setting('wifi', '#007AFF', 'Wi-Fi', 'Connected', 1),
      ...setting('bluetooth', '#007AFF', 'Bluetooth', 'On', 2),
      ...setting('bell', '#FF3B30', 'Notifications', '', 3),
    ],
  ),
  composed(
    'iOS Contact',
    `${WORDS} person card address phone`,
    SURFACE,
    [WIDTH, 45],
    [
      sign('contact', [8, 7], 30, '#999999'),
      label('Contact Name', [45, 5], [95, 18], 'fontSize=11;fontColor=#222222;'),
      label('+1 555 0100', [45, 22], [95, 14], GREY),
      sign('phone', [150, 15], 14),
    ],
  ),
  bubble('Received Message', false),
  bubble('Sent Message', true),
  composed(
    'Selection Menu',
    `${WORDS} cut copy paste select callout`,
    `${shape('selectBar')}dx=80;dx2=48;size=5;dy=6;fillColor=#333333;strokeColor=#ffffff;`,
    [165, 20],
    series(['Cut', 'Copy', 'Paste'], {
      size: [48, 20],
      step: [48, 0],
      style: 'text;html=1;align=center;verticalAlign=middle;fontSize=8;fontColor=#ffffff;',
    }),
  ),
  widget(
    'iOS Button',
    'rrect',
    [100, 25],
    `rSize=5;fillColor=${BLUE};strokeColor=none;fontColor=#ffffff;fontSize=11;`,
    'push',
    'Button',
  ),
  widget(
    'Box with Margins',
    'marginRect',
    [100, 50],
    'rectMargin=5;rx=3;ry=3;fillColor=#ffffff;strokeColor=#a0a0a0;',
    'inset panel',
  ),
  composed(
    'Incoming Call',
    `${WORDS} answer decline ring`,
    `${shape('rrect')}rSize=7;fillColor=#33363b;strokeColor=none;`,
    [WIDTH, 130],
    [
      label('Contact Name', [5, 10], [165, 24], 'align=center;fontSize=16;fontColor=#ffffff;'),
      label('mobile', [5, 34], [165, 16], 'align=center;fontSize=9;fontColor=#cccccc;'),
      ...(
        [
          ['hang_up', '#FF3B30', 'Decline'],
          ['phone', '#38D145', 'Accept'],
        ] as const
      ).flatMap(([name, colour, text], i) => [
        part(`ellipse;html=1;strokeColor=none;fillColor=${colour};`, [30 + 80 * i, 68], [35, 35]),
        sign(name, [38.5 + 80 * i, 76.5], 18, '#ffffff'),
        label(text, [20 + 80 * i, 106], [55, 14], 'align=center;fontSize=8;fontColor=#ffffff;'),
      ]),
    ],
  ),
];
