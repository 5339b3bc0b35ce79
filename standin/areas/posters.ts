import { ShareTemplateType } from '@/common/api/types/carManage'
import { on, getPage, ApiError } from '../api'
import { uploadedImages } from '../images'
import { createShare, ShareType } from '../records/shares'
import { defineRecords, type World } from '../world'

/** A marketing template: the frame for a topic with several cars, or a poster. */
export interface Template {
  id: number
  /** One of the codes in `ShareTemplateType`. */
  type: number
  /** The category of a poster. It is empty for the frame of a topic. */
  secondType: number | ''
  name: string
  useCount: number
  showUrl: string
  /** Image with transparent windows, behind which the photos are drawn. The canvas has 750 × 1334 pixels. */
  url: string
  locationJson: string
  colourCode?: string
  miniProgramShowUrl?: string
}

/**
 * A piece of text. It is either fixed (`text`) or the value of a field (`field`), for example the name of the store.
 */
interface TextRun {
  field?: string
  text?: string
  fontSize?: string
  color?: string
  fontWeight?: number
}
/** An element at a position of the poster. `children` are several texts in one line. */
interface PosterElement extends TextRun {
  left: string
  top: string
  width?: string
  height?: string
  textAlign?: string
  children?: TextRun[]
}
interface Design {
  /** The drawing of the frame, as SVG. */
  art: string
  /** What the preview shows behind the transparent window. */
  previewBackground?: string
  elements: PosterElement[]
}

/** The categories of posters. */
const Category = {
  holiday: 3001,
  newCar: 3002,
  handover: 3003,
  purchase: 3004,
  morning: 3005,
  storeEvent: 3006,
  solarTerm: 3008,
} as const
const categoryNames = [
  [Category.morning, '早安心语'],
  [Category.solarTerm, '二十四节气'],
  [Category.holiday, '节日祝福'],
  [Category.newCar, '新车到店'],
  [Category.handover, '交车喜报'],
  [Category.purchase, '高价收车'],
  [Category.storeEvent, '门店活动'],
] as const

// Functions that create the parts of a poster

/** Creates an element at a position of the poster, in pixels. */
export const createElement = (left: number, top: number, style: Partial<PosterElement>): PosterElement => ({
  left: `${left}px`,
  top: `${top}px`,
  ...style,
})
/** Returns the style of a text. `size` is the font size in pixels. */
export const textStyle = (size: number, color: string, fontWeight = 400) => ({
  fontSize: `${size}px`,
  lineHeight: `${Math.round(size * 1.3)}px`,
  color,
  fontWeight,
})
export const centeredBox = { width: '750px', textAlign: 'center' }

/** Returns a style that cuts off a long text after `count` lines. Otherwise the text would cover the element below. */
export const maxLines = (count: number) => ({
  display: '-webkit-box',
  overflow: 'hidden',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: count,
})

/** Creates the bottom of a poster: the name of the store on the left, and its QR code on the right. */
const createFooter = (color: string): PosterElement[] => [
  createElement(60, 1176, {
    field: 'storeName',
    width: '460px',
    ...maxLines(1),
    ...textStyle(34, color, 700),
  }),
  createElement(60, 1230, { field: 'tip', width: '460px', ...maxLines(2), ...textStyle(24, color) }),
  createElement(560, 1160, { field: 'qrCode', width: '130px', height: '130px' }),
]

export const drawText = (text: string, x: number, y: number, size: number, fill: string, attributes = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" ${attributes}>${text}</text>`
export const centeredText = 'text-anchor="middle" font-weight="700"'
export const createSvg = (content: string, height = 1334) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="${height}" viewBox="0 0 750 ${height}" font-family="sans-serif">${content}</svg>`
const drawBackground = (from: string, to: string, shape = 'M0 0h750v1334H0z') =>
  `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><path d="${shape}" fill-rule="evenodd" fill="url(#sky)"/>`

/**
 * Designs a poster with the current date and a morning greeting. `text` has two halves with a comma between them.
 * `index` determines the colors.
 */
function createMorningPoster(text: string, index: number): Design {
  const hue = (index * 47 + 20) % 360
  const [firstHalf, secondHalf] = text.split('，')
  const sky = drawBackground(`hsl(${hue} 75% 90%)`, `hsl(${hue + 30} 70% 72%)`)
  const sun = '<circle cx="560" cy="520" r="120" fill="#fff" opacity=".75"/>'
  const hills = `<path d="M0 800Q190 660 400 790T750 740V1334H0z" fill="hsl(${hue + 30} 35% 52%)"/><path d="M0 900Q260 800 480 900T750 880V1334H0z" fill="hsl(${hue + 30} 38% 38%)"/>`
  const whiteFooter = '<path d="M0 1120h750v214H0z" fill="#fff"/>'
  const greeting =
    drawText('早安', 60, 690, 60, '#26323f', 'font-weight="700"') +
    drawText(`${firstHalf}，`, 60, 980, 46, '#fff') +
    drawText(`${secondHalf}。`, 60, 1050, 46, '#fff')
  return {
    art: sky + sun + hills + whiteFooter + greeting,
    elements: [
      createElement(56, 70, { field: 'day', ...textStyle(210, '#26323f', 700) }),
      createElement(64, 340, {
        children: [
          { field: 'enMonth', ...textStyle(40, '#26323f', 700) },
          { text: ' / ', ...textStyle(40, '#26323f') },
          { field: 'year', ...textStyle(40, '#26323f') },
        ],
      }),
      createElement(64, 404, { field: 'week', ...textStyle(32, '#26323f') }),
      createElement(64, 456, { field: 'gzYearMonthDay', ...textStyle(32, '#26323f') }),
      ...createFooter('#26323f'),
    ],
  }
}

/**
 * Designs a poster for one of the 24 solar terms, whose name is written from top to bottom. `index` determines the
 * colors.
 */
function createSolarTermPoster(name: string, index: number): Design {
  const hue = (100 + index * 15) % 360
  const background = drawBackground(`hsl(${hue} 35% 94%)`, `hsl(${hue} 40% 78%)`)
  const circleAndWaves = `<g fill="none" stroke="hsl(${hue} 40% 42%)" stroke-width="5"><circle cx="375" cy="520" r="270"/><path d="M60 1010q80-60 160 0t160 0 160 0 160 0M60 1050q80-60 160 0t160 0 160 0 160 0" opacity=".5"/></g>`
  const characters = [...name].map((character, row) =>
    drawText(character, 375, 490 + row * 190, 170, '#2c3a33', centeredText),
  )
  return {
    art: background + circleAndWaves + characters.join(''),
    elements: [
      createElement(0, 90, { field: 'monthSlashDay', ...centeredBox, ...textStyle(60, '#2c3a33', 700) }),
      createElement(0, 172, { field: 'enWeek', ...centeredBox, ...textStyle(30, '#2c3a33') }),
      createElement(0, 850, { field: 'gzYearMonthDay', ...centeredBox, ...textStyle(34, '#2c3a33') }),
      ...createFooter('#2c3a33'),
    ],
  }
}

/** Designs a poster with wishes for a holiday. `index` determines the shade of red. */
const createHolidayPoster = (name: string, index: number): Design => ({
  art:
    drawBackground(`hsl(${350 + index * 12} 75% 46%)`, `hsl(${350 + index * 12} 80% 30%)`) +
    '<g fill="none" stroke="#ffd98a" stroke-width="4"><path d="M40 40h670v1080H40zM56 56h638v1048H56z"/><circle cx="375" cy="470" r="230"/></g>' +
    drawText(name, 375, 496, Math.min(110, 400 / name.length), '#ffe7b3', centeredText) +
    drawText('阖家安康 出入平安', 375, 800, 44, '#ffe7b3', 'text-anchor="middle"'),
  elements: [
    createElement(0, 860, {
      ...centeredBox,
      children: [
        { field: 'cnMonth', ...textStyle(34, '#ffe7b3') },
        { text: ' · ', ...textStyle(34, '#ffe7b3') },
        { field: 'monthDotDay', ...textStyle(34, '#ffe7b3') },
      ],
    }),
    ...createFooter('#ffe7b3'),
  ],
})

/**
 * Returns a function that designs the posters of one category. They have the same slogan, and a transparent window
 * behind which a photo of the user is drawn.
 */
const createPhotoPoster =
  (slogan: string, hue: number) =>
  (name: string, index: number): Design => ({
    art:
      drawBackground(
        `hsl(${hue + index * 25} 70% 46%)`,
        `hsl(${hue + index * 25} 75% 30%)`,
        'M0 0h750v1334H0zM60 330v630h630V330z',
      ) +
      '<path d="M60 330h630v630H60z" fill="none" stroke="#fff" stroke-width="10"/>' +
      drawText(name, 375, 190, 92, '#fff', centeredText) +
      drawText(slogan, 375, 266, 36, '#fff', 'text-anchor="middle"'),
    previewBackground:
      '<path d="M60 330h630v630H60z" fill="#e4ebf3"/>' +
      drawText('您的照片', 375, 660, 56, '#5a7ba6', centeredText),
    elements: [
      createElement(60, 330, { field: 'firstImage', width: '630px', height: '630px' }),
      createElement(60, 1000, {
        width: '630px',
        height: '60px',
        textAlign: 'center',
        children: [
          { field: 'year', ...textStyle(38, '#fff', 700) },
          { text: '年', ...textStyle(38, '#fff') },
          { field: 'month', ...textStyle(38, '#fff', 700) },
          { text: '月', ...textStyle(38, '#fff') },
          { field: 'day', ...textStyle(38, '#fff', 700) },
          { text: '日', ...textStyle(38, '#fff') },
        ],
      }),
      ...createFooter('#fff'),
    ],
  })

/** Designs the frame for a topic, for example 新能源专场. The cars of the topic are drawn behind the transparent window. */
const createTopicFrame = (name: string, index: number): Design => ({
  art:
    drawBackground(
      `hsl(${index * 70 + 12} 80% 56%)`,
      `hsl(${index * 70 + 12} 75% 42%)`,
      'M0 0h750v1334H0zM20 410v710h710V410z',
    ) +
    drawText(name, 375, 220, Math.min(110, 600 / name.length), '#fff', centeredText) +
    drawText('精选好车 限时推荐', 375, 320, 40, '#fff', 'text-anchor="middle"'),
  previewBackground: [0, 1, 2]
    .map(
      row =>
        `<g transform="translate(40 ${430 + row * 225})"><rect width="670" height="205" rx="16" fill="#fff"/><path d="M30 28h200v150H30zM260 40h340v26H260zM260 90h220v20H260zM260 140h120v30H260z" fill="#d5dee9"/></g>`,
    )
    .join(''),
  elements: [
    createElement(60, 1160, {
      field: 'storeName',
      width: '460px',
      ...maxLines(1),
      ...textStyle(34, '#fff', 700),
    }),
    createElement(60, 1214, { field: 'nickname', ...textStyle(28, '#fff') }),
    createElement(60, 1256, { field: 'sharerPhone', ...textStyle(28, '#fff') }),
    createElement(560, 1160, { field: 'qrCode', width: '130px', height: '130px' }),
  ],
})

// All templates. The last one is the newest

const { creativePoster: poster, topic } = ShareTemplateType
const designs: [
  type: number,
  secondType: number | '',
  createDesign: (name: string, index: number) => Design,
  names: string,
][] = [
  [poster, Category.holiday, createHolidayPoster, '新年快乐 元宵节 端午安康 中秋团圆 国庆快乐'],
  [poster, Category.newCar, createPhotoPoster('到店即看 支持检测', 205), '新车到店 今日上新 精品好车'],
  [poster, Category.handover, createPhotoPoster('恭喜喜提爱车', 350), '交车喜报 提车大吉'],
  [poster, Category.purchase, createPhotoPoster('当场估价 当天付款', 20), '高价收车 置换有礼'],
  [
    poster,
    Category.solarTerm,
    createSolarTermPoster,
    '立春 雨水 惊蛰 春分 清明 谷雨 立夏 小满 芒种 夏至 小暑 大暑 立秋 处暑 白露 秋分 寒露 霜降 立冬 小雪 大雪 冬至 小寒 大寒',
  ],
  [
    poster,
    Category.morning,
    createMorningPoster,
    '早一点出门，多看一台好车 把车擦亮，把心放宽 认真对待，每一位进店的人 慢慢来，路会越走越宽 今天也要，准时出发 好口碑，是一台一台卖出来的 带上笑容，去见新的客户 雨天路滑，也别忘了好心情 每一次试驾，都是新的开始 诚信二字，比价格更有分量 多走一步，离成交更近一步 新的一天，从一杯热茶开始',
  ],
  [topic, '', createTopicFrame, '新能源专场 低里程精选 家用SUV 周末看车'],
]

/** Stores a drawing under a name, and returns the URL from which the app loads it. */
export function storeDrawing(world: World, name: string, content: string): string {
  world.get(uploadedImages).set(name, { type: 'image/svg+xml', content })
  return `/standin/picture/template/${name}`
}

/** Draws something that looks like the QR code of a mini program. */
export function drawQrCode(x: number, y: number, size: number): string {
  const drawCorner = (left: number, top: number) =>
    `<path d="M0 0h7v7H0zM1 1v5h5V1zM2 2h3v3H2z" fill-rule="evenodd" transform="translate(${left} ${top})"/>`
  // The code has 21 × 21 dots. Three corners stay free, and the formula only makes the other dots look random.
  const dots = Array.from({ length: 441 }, (_, index) => [index % 21, Math.floor(index / 21)] as const)
    .filter(([column, row]) => (column > 7 || (row > 7 && row < 13)) && (column < 13 || row > 7))
    .filter(([column, row]) => (column * column + row * 7 + column * row * 3) % 5 < 2)
    .map(([column, row]) => `M${column} ${row}h1v1h-1z`)
  return `<svg xmlns="http://www.w3.org/2000/svg" x="${x}" y="${y}" width="${size}" height="${size}" viewBox="-2 -2 25 25"><path d="M-2-2h25v25H-2z" fill="#fff"/>${drawCorner(0, 0)}${drawCorner(14, 0)}${drawCorner(0, 14)}<path d="${dots.join('')}"/></svg>`
}

/** The texts that the preview of a poster shows for its fields. */
const sampleTexts: Record<string, string> = {
  year: '2026',
  month: '05',
  day: '20',
  monthSlashDay: '05/20',
  monthDotDay: '5.20',
  enMonth: 'May',
  cnMonth: '五月',
  week: '星期三',
  enWeek: 'Wednesday',
  gzYearMonthDay: '丙午年四月初四',
  storeName: '和远二手车',
  tip: '扫码进店看详情',
}

/** Draws an element of a poster for the preview. Fields get sample texts. */
function drawElement({ left, top, width = '0', textAlign, children, ...element }: PosterElement): string {
  const x = parseInt(left)
  const y = parseInt(top)
  if (element.field === 'qrCode') return drawQrCode(x, y, parseInt(width))
  const textRuns = children ?? [element]
  const text = textRuns.map(run => run.text ?? sampleTexts[run.field!] ?? '').join('')
  // The preview draws all texts of a line in the style of the first one.
  const { fontSize = '0', color = '', fontWeight } = textRuns[0]!
  const size = parseInt(fontSize)
  // `top` is the upper edge of a text. The `y` of an SVG text is its lower edge, so the font size is added.
  const weight = `font-weight="${fontWeight}"`
  if (!textAlign) return drawText(text, x, y + size, size, color, weight)
  return drawText(text, x + parseInt(width) / 2, y + size, size, color, `${weight} text-anchor="middle"`)
}

export const templates = defineRecords((world): Template[] =>
  designs
    .flatMap(([type, secondType, createDesign, names]) =>
      names.split(' ').map((name, index) => ({ type, secondType, name, ...createDesign(name, index) })),
    )
    .map(({ art, previewBackground = '', elements, ...template }, index) => {
      const id = index + 1
      const preview = previewBackground + art + elements.map(drawElement).join('')
      return {
        ...template,
        id,
        useCount: (index * 37) % 131,
        showUrl: storeDrawing(world, `${id}-preview`, createSvg(preview)),
        url: storeDrawing(world, `${id}-frame`, createSvg(art)),
        locationJson: JSON.stringify(elements),
        ...(template.type === topic && {
          colourCode: `background:hsl(${(index % 4) * 70 + 12} 70% 92%)`,
          miniProgramShowUrl: storeDrawing(world, `${id}-head`, createSvg(art, 400)),
        }),
      }
    }),
)

/** Converts a template to a row of a list, which doesn't contain the design. */
const toTemplateRow = ({ id, type, secondType, name, showUrl, useCount }: Template) => ({
  id,
  type,
  secondType,
  name,
  showUrl,
  useCount,
})
const getNewest = (world: World) => world.get(templates).map(toTemplateRow).reverse()
const getMostUsed = (world: World) => getNewest(world).sort((a, b) => b.useCount - a.useCount)

const service = 'erp-manage-config/configShareTemplate'

on.get(`${service}/getHomeList`, ({ world }) => [
  ...getNewest(world).slice(0, 2),
  ...getMostUsed(world)
    .filter(it => it.type === poster)
    .slice(0, 4),
])

on.get(`${service}/getMarketingTool`, ({ world }) => {
  const rows = getNewest(world)
  const getCategoryRows = (category: number) => rows.filter(it => it.secondType === category).slice(0, 8)
  const marketingPosters = rows.filter(it => it.type === poster && Number(it.secondType) < Category.morning)
  return {
    hotList: getMostUsed(world).slice(0, 8),
    posterList: marketingPosters.slice(0, 8),
    specialList: rows.filter(it => it.type === topic).slice(0, 8),
    daySignList: getCategoryRows(Category.morning),
    solarTermList: getCategoryRows(Category.solarTerm),
  }
})

/** The categories that each user has opened. "1-3005" means that user 1 has opened category 3005. */
const openedCategories = defineRecords(() => new Set<string>())

on.get(`${service}/app/getDictionaryList`, ({ world, userId }) =>
  categoryNames.map(([code, name]) => ({
    code,
    name,
    isRead: Number(world.get(openedCategories).has(`${userId}-${code}`)),
  })),
)

on.post(`${service}/getPage`, ({ world, userId, params }) => {
  const { type, secondType, orderType } = params
  world.get(openedCategories).add(`${userId}-${secondType}`)
  const sortsByUse = Number(orderType) === 2
  const rows = (sortsByUse ? getMostUsed(world) : getNewest(world))
    .filter(it => !type || String(it.type) === String(type))
    .filter(it => !secondType || String(it.secondType) === String(secondType))
  return getPage(rows, params)
})

on.get(`${service}/getDetails/{id}`, call => {
  const { world, params } = call
  const template = world.get(templates).find(it => it.id === Number(params.id))
  if (!template) throw new ApiError('A0400', '模板不存在')
  const { id: businessId, name: title, showUrl: picUrl } = template
  const { shareId, storeName } = createShare(call, {
    businessType: ShareType.poster,
    businessId,
    title,
    picUrl,
  })
  return {
    ...template,
    shareId,
    storeQRCode: storeDrawing(world, 'store-code', drawQrCode(0, 0, 300)),
    storeName,
    storeDescribe: '每台车都有检测报告',
  }
})
