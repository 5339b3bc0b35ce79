import { icons } from '@/icons/icons'
import { inspectionDrawings } from './inspectionDrawings'

/**
 * SVG paths on a grid of 24 × 24, each with the names of the icons that it draws. A name is the path of an icon file in
 * the folder "app-icon", without the file type.
 */
const iconPaths: [path: string, names: string][] = [
  [
    'M4 16.5H3v-4l2.5-1.5L8 7h7l3.5 4 2.5 1.5v4h-1M9.5 16.5h5M5.5 11h13M7 14.7a1.9 1.9 0 1 0 0 3.8 1.9 1.9 0 0 0 0-3.8zM17 14.7a1.9 1.9 0 1 0 0 3.8 1.9 1.9 0 0 0 0-3.8z',
    'home/icon/028 home/icon/041 car/001 message/005 market/003 common/logo common/logo2 common/logo3',
  ],
  [
    'M6 3.5h9l3.5 3.5v13.5H6zM9 10h6.5M9 13.5h6.5M9 17h4',
    'home/icon/029 payment/05 order/001 order/002 car/operation/010 car/operation/018 car/020 center/icon/013 home/007',
  ],
  [
    'M4.5 17.5a8.5 8.5 0 1 1 15 0M12 15l3.5-5M12 14a1.5 1.5 0 1 0 0 3 1.5 1.5 0 0 0 0-3z',
    'home/icon/002 home/icon/012 assess/016 car/007 car/operation/012 home/011',
  ],
  [
    'M10 4l6 6M6.5 7.5l6 6M10 4L6.5 7.5M16 10l-3.5 3.5M11 12l-6.5 7M13 20h7',
    'home/icon/001 car/008 car/operation/002 car/operation/004 message/009 home/021',
  ],
  [
    'M12 3.5a6 6 0 1 0 0 12 6 6 0 0 0 0-12zM8.5 14.5L7 21l5-2.5 5 2.5-1.5-6.5M10 9.5l1.5 1.5 3-3',
    'home/icon/023 car/009 car/operation/001 message/008 home/020',
  ],
  [
    'M4 8h10v9H4zM14 11h3.5l2.5 2.5V17h-6M8 15.5a1.7 1.7 0 1 0 0 3.4 1.7 1.7 0 0 0 0-3.4zM17 15.5a1.7 1.7 0 1 0 0 3.4 1.7 1.7 0 0 0 0-3.4z',
    'home/icon/030 car/021 car/operation/008 market/004',
  ],
  [
    'M12 4a4 4 0 1 0 0 8 4 4 0 0 0 0-8zM4.5 20c.5-4 3.5-5.5 7.5-5.5s7 1.5 7.5 5.5z',
    'home/icon/004 customer/003 customer/006 customer/018 center/icon/005 message/001',
  ],
  [
    'M12 4a8 8 0 1 0 0 16 8 8 0 0 0 0-16zM12 9a3 3 0 1 0 0 6 3 3 0 0 0 0-6zM12 2v4M12 18v4M2 12h4M18 12h4',
    'home/icon/005 clue/001 clue/002 message/002 message/003 message/004',
  ],
  [
    'M9.5 13c.5-3-2-4-2-6a4.5 4.5 0 0 1 9 0c0 2-2.5 3-2 6h4v4h-13v-4zM6 20h12',
    'home/icon/006 approval/01 approval/02 approval/03 approval/16 approval/17 message/010',
  ],
  [
    'M12 3.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17zM8.5 7.5L12 12l3.5-4.5M12 12v5M9 12.5h6M9 15h6',
    'home/icon/022 home/icon/036 car/operation/003 car/operation/009 car/operation/017 payment/03 message/011',
  ],
  [
    'M4 9l1.5-4.5h13L20 9c0 3-4 3-4 0 0 3-4 3-4 0 0 3-4 3-4 0 0 3-4 3-4 0zM5.5 12v8h13v-8M10 20v-5h4v5',
    'home/icon/024 car/operation/005 common/001 common/020 center/icon/014 home/card/002 home/card/007 market/002',
  ],
  ['M4.5 4v16H20M8.5 16v-4M12.5 16V8M16.5 16v-6', 'home/icon/025 home/008'],
  [
    'M3.5 5.5h17v13h-17zM8.5 9a2 2 0 1 0 0 4 2 2 0 0 0 0-4zM5.5 16c.5-2 5.5-2 6 0M14.5 10H18M14.5 14H18',
    'home/icon/026',
  ],
  [
    'M5 13.5V12a7 7 0 0 1 14 0v1.5M5 13.5h2.5v5H5zM16.5 13.5H19v5h-2.5zM19 18.5c0 1.5-2 2.5-5 2.5',
    'home/icon/027',
  ],
  ['M10 17V4c1 3 3.5 4.5 6.5 4.5M7 13.5a3.3 3.3 0 1 0 0 6.6 3.3 3.3 0 0 0 0-6.6', 'home/icon/009'],
  ['M4 6.5h11v11H4zM15 10.5l5-3v9l-5-3', 'home/icon/010 home/icon/021 car/operation/007'],
  [icons.message, 'home/icon/011 common/005 share/001 share/004 share/006 payment/01'],
  ['M4 9h15l-4-4M20 15H5l4 4', 'home/icon/031 home/icon/032 home/icon/044 order/014 center/icon/012'],
  [
    'M19.5 7.5a4.5 4.5 0 0 1-6 5L7 19l-2.5-2.5L11 10a4.5 4.5 0 0 1 5-6l-2.5 2.5.5 3 3 .5z',
    'home/icon/038 home/icon/033 center/006',
  ],
  ['M12 3.5l7 2.5v5.5c0 4.5-3 7.5-7 9-4-1.5-7-4.5-7-9V6zM9 12l2 2 4-4', 'home/icon/039 center/008'],
  [
    'M12 4l9 16H3zM12 10v4.5M12 17.5h.01',
    'home/icon/040 home/icon/034 home/icon/037 car/operation/006 customer/014 center/007',
  ],
  [
    'M3 7.5h18v9H3zM6.5 10.5v3M10 10.5v3M13.5 12h.01M17.5 10.5v3',
    'home/icon/042 payment/02 car/operation/019 car/upload/001',
  ],
  [
    'M12 3.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17zM12 10a2 2 0 1 0 0 4 2 2 0 0 0 0-4zM3.5 11.5H10M14 11.5h6.5M12 14v6.5',
    'home/icon/043',
  ],
  [
    'M12 3.5v10M8 10l4 4 4-4M4 15v5h16v-5',
    'car/operation/011 car/operation/015 car/operation/016 car/upload/002 share/003',
  ],
  [
    'M12 14V4M8 7.5l4-4 4 4M4 15v5h16v-5',
    'car/operation/013 car/operation/014 car/upload/003 order/007 center/icon/010',
  ],
  ['M7.5 3h9v18h-9zM11 18h2', 'center/003 center/004'],
  ['M5.5 5.5h13v9.5h-13zM3 18.5h18', 'center/005'],
  ['M12 4.5a7.5 7.5 0 1 0 0 15 7.5 7.5 0 0 0 0-15zM12 8.5v7M9.5 10.5h5', 'center/icon/001'],
  ['M12 8.5a3.5 3.5 0 1 0 0 7 3.5 3.5 0 0 0 0-7zM12 3v3M12 18v3M3 12h3M18 12h3', 'center/icon/009'],
  ['M12 20V8M7 12.500l5-5 5 5M6 4h12', 'center/icon/011'],
  ['M8 5v14M5 16l3 3 3-3M16 19V5M13 8l3-3 3 3', 'common/022 customer/004'],
  ['M12 4l2.5 5 5.5.8-4 3.9 1 5.5-5-2.6-5 2.6 1-5.5-4-3.9 5.5-.8z', 'clue/003 customer/009 customer/015'],
  ['M4 5h16v14H4zM4 16l5-5 4.5 4.5 2.5-2.5 4 4M15.5 9h.01', 'market/001'],
  [icons.tools, 'home/icon/020'],
  [icons.share, 'car/002 share/002'],
  [icons.phone, 'common/003 common/004 home/card/001 home/card/006'],
  [icons.add, 'common/010 common/024 home/010'],
  [icons.close, 'common/008 common/009 common/030 customer/010 home/009 home/notice/001'],
  [icons.delete, 'common/011 common/023'],
  [icons.scan, 'home/014 home/017'],
  ['M8 3h8v4l-2 3v11h-4V10L8 7zM8 7h8M12 13v2', 'home/019'],
  ['M12 3.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17zM12 7.5v5l3 2', 'car/004'],
  [icons.filter, 'customer/005'],
  [icons.play, 'car/019'],
  [icons.search, 'home/002'],
  [icons.down, 'common/002 common/019 common/031'],
  [icons.back, 'common/calendar/004'],
  [icons.forward, 'common/calendar/006 customer/008 home/018'],
  [icons.calendar, 'common/039'],
  [icons.info, 'order/009'],
  [icons.copy, 'share/008'],
  [icons.place, 'home/card/003 home/card/005'],
  [
    'M4 4h6v6H4zM14 4h6v6h-6zM4 14h6v6H4zM7 7h.01M17 7h.01M7 17h.01M14 14h2.5v2.5M20 14v6M14 20h2.5',
    'home/card/004 common/032',
  ],
]

const blue = '#2b7bf3'
const gray = '#7a8594'
const tileColors = [blue, '#ff8a34', '#19b37d', '#7a5af8', '#f0506e', '#12a5c9', '#e9a60c']
/**
 * Matches the names of icons that are white on a colored tile. Other icons are plain lines, because they are shown next
 * to a text.
 */
const tileNames =
  /^(home\/(icon|007|011|014|02[01])|car\/(0[02][12]|operation)|clue\/00[12]|customer\/003|order\/0(0[127]|14)|message|approval|payment|market|share|common\/logo2)/
/** Matches the names of line icons that are white, because they are shown on a colored background or on a photo. */
const whiteIconNames = /^(common\/(00[12]|logo3)|car\/019|home\/01[789])$/

const createSvg = (size: string, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size}" fill="none" stroke-linecap="round" stroke-linejoin="round">${content}</svg>`

/** Draws a switch. The circle is on the left if the switch is off, and on the right if it is on. */
const drawToggle = (color: string, circleX: number) =>
  createSvg(
    '44 26',
    `<rect width="44" height="26" rx="13" fill="${color}"/><circle cx="${circleX}" cy="13" r="11" fill="#fff"/>`,
  )
const drawCheckMark = (color: string) => `<path d="M7.5 12.5l3 3 6-6.5" stroke="${color}" stroke-width="2"/>`
const uncheckedIcon = createSvg(
  '24 24',
  `<circle cx="12" cy="12" r="9" stroke="${gray}" stroke-width="1.5"/>`,
)
const checkedIcon = createSvg(
  '24 24',
  `<circle cx="12" cy="12" r="10" fill="${blue}"/>${drawCheckMark('#fff')}`,
)
const partlyCheckedIcon = createSvg(
  '24 24',
  `<circle cx="12" cy="12" r="10" fill="${blue}"/><path d="M7.5 12h9" stroke="#fff" stroke-width="2"/>`,
)
const emptyBox = createSvg(
  '120 120',
  '<ellipse cx="60" cy="98" rx="46" ry="7" fill="#e6ecf4"/><g fill="#f7f9fc" stroke="#bccadb" stroke-width="2.5"><path d="M32 42h56l10 22v30H22V64z"/><path d="M22 64h22q3 12 16 12t16-12h22"/></g><path d="M60 14v14M38 20l7 11M82 20l-7 11" stroke="#d0dae6" stroke-width="3"/>',
)
/** The background of a card that shows a number. */
const cardBackground = createSvg(
  '170 96',
  '<rect width="170" height="96" fill="#eaf2ff"/><circle cx="150" cy="82" r="46" fill="#d6e5ff"/><circle cx="118" cy="98" r="30" fill="#e0ebff"/>',
)
/** Draws a letter or digit on a colored square, for example the grade of a car or a place in a ranking. */
const drawLetterBadge = (letter: string, color: string) =>
  createSvg(
    '24 24',
    `<rect x="1" y="1" width="22" height="22" rx="6" fill="${color}"/><text x="12" y="17.5" fill="#fff" text-anchor="middle" font-family="sans-serif" font-size="15" font-weight="700">${letter}</text>`,
  )

const paleGray = '#c3cad4'
/** Draws the two arrows of a sort button. The blue arrow shows the current direction. */
const drawSortArrows = (upColor: string, downColor: string) =>
  createSvg(
    '24 24',
    `<path d="M7 10.5L12 5l5 5.5z" fill="${upColor}"/><path d="M7 13.5L12 19l5-5.5z" fill="${downColor}"/>`,
  )

const missingImageIcon = createSvg(
  '160 120',
  `<rect width="160" height="120" fill="#eef2f7"/><path d="M40 72v-8l8-4 10-12h36l14 12 14 4v8h-6M58 72h42M54 78a6 6 0 1 0 0-12 6 6 0 0 0 0 12zM106 78a6 6 0 1 0 0-12 6 6 0 0 0 0 12z" stroke="${paleGray}" stroke-width="3"/>`,
)
/** Draws a tilted stamp that shows the status of a record, for example "已通过". */
const drawStamp = (text: string, color: string) =>
  createSvg(
    '72 48',
    `<g transform="rotate(-12 36 24)"><rect x="6" y="11" width="60" height="26" rx="5" stroke="${color}" stroke-width="2"/><text x="36" y="29.500" fill="${color}" text-anchor="middle" font-family="sans-serif" font-size="15" font-weight="700">${text}</text></g>`,
  )

/** SVG images of the icons that consist of more than one path, by the name of the icon. */
const drawings: Record<string, string> = {
  ...inspectionDrawings,
  'common/012': drawToggle('#d4dae2', 13),
  'common/013': drawToggle(blue, 31),
  'common/021': createSvg('24 24', drawCheckMark(blue)),
  'common/036': drawSortArrows(paleGray, paleGray),
  'common/037': drawSortArrows(blue, paleGray),
  'common/038': drawSortArrows(paleGray, blue),
  'common/033': uncheckedIcon,
  'common/034': checkedIcon,
  'common/044': partlyCheckedIcon,
  'order/004': uncheckedIcon,
  'order/005': checkedIcon,
  'common/no_img': missingImageIcon,
  ...Object.fromEntries(
    ['#f5b52e', '#a9b4c2', '#d08a4e'].flatMap((color, index) =>
      ['num_', 'top'].map(name => [
        `home/ranking/${name}${index + 1}`,
        drawLetterBadge(`${index + 1}`, color),
      ]),
    ),
  ),
  'common/007': emptyBox,
  'common/028': emptyBox,
  'assess/014': emptyBox,
  'home/015': emptyBox,
  ...Object.fromEntries(
    ['04', '05', '06', '14', '15', '18', '19', '20'].map(number => [`approval/${number}`, cardBackground]),
  ),
  'approval/07': drawStamp('已通过', '#19b37d'),
  'approval/09': drawStamp('已驳回', '#f0506e'),
  'approval/11': drawStamp('已退车', '#f0506e'),
  'approval/13': drawStamp('已作废', '#98a2b0'),
  'assess/003': drawStamp('已报价', '#ff8a34'),
  'assess/008': drawLetterBadge('A', '#f23c3c'),
  'assess/009': drawLetterBadge('B', '#fea502'),
  'assess/010': drawLetterBadge('C', '#34c759'),
  'assess/011': drawLetterBadge('D', '#ff6600'),
  'assess/012': drawLetterBadge('E', '#666666'),
}

/**
 * Returns an icon of the app as an SVG image. An icon that isn't listed in this file becomes a plain shape, or a tile
 * with the first icon of the list.
 */
export function drawIcon(path: string): string {
  const name = /app-icon\/(.+)\.\w+$/.exec(path)?.[1] ?? ''
  if (name in drawings) return drawings[name]!
  const pathIndex = iconPaths.findIndex(([, names]) => names.split(' ').includes(name))
  if (!tileNames.test(name)) return drawLineIcon(name, iconPaths[pathIndex]?.[0])
  const isListed = pathIndex >= 0
  return drawTile(isListed ? pathIndex : 0)
}

/** Draws a white icon on a colored tile. Icons with the same SVG path have the same color. */
function drawTile(pathIndex: number): string {
  const [path] = iconPaths[pathIndex]!
  const color = tileColors[pathIndex % tileColors.length]
  return createSvg(
    '24 24',
    `<rect width="24" height="24" rx="7" fill="${color}"/><path transform="translate(4.5 4.5) scale(.625)" d="${path}" stroke="#fff" stroke-width="2.2"/>`,
  )
}

const roundedSquare = 'M8 4h8q4 0 4 4v8q0 4-4 4H8q-4 0-4-4V8q0-4 4-4z'

/** Draws an icon of plain lines, without a background. */
function drawLineIcon(name: string, path = roundedSquare): string {
  const color = whiteIconNames.test(name) ? '#fff' : gray
  return createSvg('24 24', `<path d="${path}" stroke="${color}" stroke-width="1.8"/>`)
}
