import { on, getPage, ApiError } from '../api'
import { uploadedImages } from '../pictures'
import { createShare } from '../records/shares'
import { defineRecords, type World } from '../world'

/** A marketing template: 2 presents cars under a topic, 3 is a poster of its own. */
export interface Template {
  id: number
  type: 2 | 3
  secondType: number | ''
  name: string
  useCount: number
  showUrl: string
  /** What frames the pictures, on a canvas of 750 by 1334. */
  url: string
  locationJson: string
  colourCode?: string
  miniProgramShowUrl?: string
}

interface Run {
  field?: string
  text?: string
  fontSize?: string
  color?: string
  fontWeight?: number
}
interface Box extends Run {
  left: string
  top: string
  width?: string
  height?: string
  textAlign?: string
  children?: Run[]
}
interface Design {
  art: string
  /** What shows through its window in the preview. */
  behind?: string
  elements: Box[]
}

const categories = [
  [3005, '早安心语'],
  [3008, '二十四节气'],
  [3001, '节日祝福'],
  [3002, '新车到店'],
  [3003, '交车喜报'],
  [3004, '高价收车'],
  [3006, '门店活动'],
] as const

// What posters are made of

export const box = (left: number, top: number, look: Partial<Box>): Box => ({
  left: `${left}px`,
  top: `${top}px`,
  ...look,
})
export const letters = (size: number, color: string, fontWeight = 400) => ({
  fontSize: `${size}px`,
  lineHeight: `${Math.round(size * 1.3)}px`,
  color,
  fontWeight,
})
export const middle = { width: '750px', textAlign: 'center' }

/** Long names end in "…": below them stands the next text. */
export const lines = (count: number) => ({
  display: '-webkit-box',
  overflow: 'hidden',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: count,
})

/** The store at the foot, with its code at the right. */
const foot = (color: string): Box[] => [
  box(60, 1176, { field: 'storeName', width: '460px', ...lines(1), ...letters(34, color, 700) }),
  box(60, 1230, { field: 'tip', width: '460px', ...lines(2), ...letters(24, color) }),
  box(560, 1160, { field: 'qrCode', width: '130px', height: '130px' }),
]

export const words = (text: string, x: number, y: number, size: number, fill: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" ${more}>${text}</text>`
export const centred = 'text-anchor="middle" font-weight="700"'
export const svg = (content: string, height = 1334) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="${height}" viewBox="0 0 750 ${height}" font-family="sans-serif">${content}</svg>`
const sky = (from: string, to: string, shape = 'M0 0h750v1334H0z') =>
  `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><path d="${shape}" fill-rule="evenodd" fill="url(#sky)"/>`

function morning(text: string, at: number): Design {
  const hue = (at * 47 + 20) % 360
  const [first, second] = text.split('，')
  return {
    art:
      sky(`hsl(${hue} 75% 90%)`, `hsl(${hue + 30} 70% 72%)`) +
      `<circle cx="560" cy="520" r="120" fill="#fff" opacity=".75"/><path d="M0 800Q190 660 400 790T750 740V1334H0z" fill="hsl(${hue + 30} 35% 52%)"/><path d="M0 900Q260 800 480 900T750 880V1334H0z" fill="hsl(${hue + 30} 38% 38%)"/><path d="M0 1120h750v214H0z" fill="#fff"/>` +
      words('早安', 60, 690, 60, '#26323f', 'font-weight="700"') +
      words(`${first}，`, 60, 980, 46, '#fff') +
      words(`${second}。`, 60, 1050, 46, '#fff'),
    elements: [
      box(56, 70, { field: 'day', ...letters(210, '#26323f', 700) }),
      box(64, 340, {
        children: [
          { field: 'enMonth', ...letters(40, '#26323f', 700) },
          { text: ' / ', ...letters(40, '#26323f') },
          { field: 'year', ...letters(40, '#26323f') },
        ],
      }),
      box(64, 404, { field: 'week', ...letters(32, '#26323f') }),
      box(64, 456, { field: 'gzYearMonthDay', ...letters(32, '#26323f') }),
      ...foot('#26323f'),
    ],
  }
}

function solarTerm(name: string, at: number): Design {
  const hue = (100 + at * 15) % 360
  return {
    art:
      sky(`hsl(${hue} 35% 94%)`, `hsl(${hue} 40% 78%)`) +
      `<g fill="none" stroke="hsl(${hue} 40% 42%)" stroke-width="5"><circle cx="375" cy="520" r="270"/><path d="M60 1010q80-60 160 0t160 0 160 0 160 0M60 1050q80-60 160 0t160 0 160 0 160 0" opacity=".5"/></g>` +
      [...name].map((letter, row) => words(letter, 375, 490 + row * 190, 170, '#2c3a33', centred)).join(''),
    elements: [
      box(0, 90, { field: 'monthSlashDay', ...middle, ...letters(60, '#2c3a33', 700) }),
      box(0, 172, { field: 'enWeek', ...middle, ...letters(30, '#2c3a33') }),
      box(0, 850, { field: 'gzYearMonthDay', ...middle, ...letters(34, '#2c3a33') }),
      ...foot('#2c3a33'),
    ],
  }
}

const greeting = (name: string, at: number): Design => ({
  art:
    sky(`hsl(${350 + at * 12} 75% 46%)`, `hsl(${350 + at * 12} 80% 30%)`) +
    '<g fill="none" stroke="#ffd98a" stroke-width="4"><path d="M40 40h670v1080H40zM56 56h638v1048H56z"/><circle cx="375" cy="470" r="230"/></g>' +
    words(name, 375, 496, Math.min(110, 400 / name.length), '#ffe7b3', centred) +
    words('阖家安康 出入平安', 375, 800, 44, '#ffe7b3', 'text-anchor="middle"'),
  elements: [
    box(0, 860, {
      ...middle,
      children: [
        { field: 'cnMonth', ...letters(34, '#ffe7b3') },
        { text: ' · ', ...letters(34, '#ffe7b3') },
        { field: 'monthDotDay', ...letters(34, '#ffe7b3') },
      ],
    }),
    ...foot('#ffe7b3'),
  ],
})

/** Its window is open: the user's own picture shows through. */
const photoPoster =
  (line: string, hue: number) =>
  (name: string, at: number): Design => ({
    art:
      sky(
        `hsl(${hue + at * 25} 70% 46%)`,
        `hsl(${hue + at * 25} 75% 30%)`,
        'M0 0h750v1334H0zM60 330v630h630V330z',
      ) +
      '<path d="M60 330h630v630H60z" fill="none" stroke="#fff" stroke-width="10"/>' +
      words(name, 375, 190, 92, '#fff', centred) +
      words(line, 375, 266, 36, '#fff', 'text-anchor="middle"'),
    behind:
      '<path d="M60 330h630v630H60z" fill="#e4ebf3"/>' + words('您的照片', 375, 660, 56, '#5a7ba6', centred),
    elements: [
      box(60, 330, { field: 'firstImage', width: '630px', height: '630px' }),
      box(60, 1000, {
        width: '630px',
        height: '60px',
        textAlign: 'center',
        children: [
          { field: 'year', ...letters(38, '#fff', 700) },
          { text: '年', ...letters(38, '#fff') },
          { field: 'month', ...letters(38, '#fff', 700) },
          { text: '月', ...letters(38, '#fff') },
          { field: 'day', ...letters(38, '#fff', 700) },
          { text: '日', ...letters(38, '#fff') },
        ],
      }),
      ...foot('#fff'),
    ],
  })

/** Its cars stand in the square that the frame leaves open. */
const topic = (name: string, at: number): Design => ({
  art:
    sky(
      `hsl(${at * 70 + 12} 80% 56%)`,
      `hsl(${at * 70 + 12} 75% 42%)`,
      'M0 0h750v1334H0zM20 410v710h710V410z',
    ) +
    words(name, 375, 220, Math.min(110, 600 / name.length), '#fff', centred) +
    words('精选好车 限时推荐', 375, 320, 40, '#fff', 'text-anchor="middle"'),
  behind: [0, 1, 2]
    .map(
      row =>
        `<g transform="translate(40 ${430 + row * 225})"><rect width="670" height="205" rx="16" fill="#fff"/><path d="M30 28h200v150H30zM260 40h340v26H260zM260 90h220v20H260zM260 140h120v30H260z" fill="#d5dee9"/></g>`,
    )
    .join(''),
  elements: [
    box(60, 1160, { field: 'storeName', width: '460px', ...lines(1), ...letters(34, '#fff', 700) }),
    box(60, 1214, { field: 'nickname', ...letters(28, '#fff') }),
    box(60, 1256, { field: 'sharerPhone', ...letters(28, '#fff') }),
    box(560, 1160, { field: 'qrCode', width: '130px', height: '130px' }),
  ],
})

// All of them; the last is the newest

const designs: [
  type: 2 | 3,
  secondType: number | '',
  design: (name: string, at: number) => Design,
  names: string,
][] = [
  [3, 3001, greeting, '新年快乐 元宵节 端午安康 中秋团圆 国庆快乐'],
  [3, 3002, photoPoster('到店即看 支持检测', 205), '新车到店 今日上新 精品好车'],
  [3, 3003, photoPoster('恭喜喜提爱车', 350), '交车喜报 提车大吉'],
  [3, 3004, photoPoster('当场估价 当天付款', 20), '高价收车 置换有礼'],
  [
    3,
    3008,
    solarTerm,
    '立春 雨水 惊蛰 春分 清明 谷雨 立夏 小满 芒种 夏至 小暑 大暑 立秋 处暑 白露 秋分 寒露 霜降 立冬 小雪 大雪 冬至 小寒 大寒',
  ],
  [
    3,
    3005,
    morning,
    '早一点出门，多看一台好车 把车擦亮，把心放宽 认真对待，每一位进店的人 慢慢来，路会越走越宽 今天也要，准时出发 好口碑，是一台一台卖出来的 带上笑容，去见新的客户 雨天路滑，也别忘了好心情 每一次试驾，都是新的开始 诚信二字，比价格更有分量 多走一步，离成交更近一步 新的一天，从一杯热茶开始',
  ],
  [2, '', topic, '新能源专场 低里程精选 家用SUV 周末看车'],
]

/** A drawing that can be asked for by its name, like every uploaded picture. */
export function drawn(world: World, name: string, content: string): string {
  world.get(uploadedImages).set(name, { type: 'image/svg+xml', content })
  return `/standin/picture/template/${name}`
}

/** Looks like the code of a mini program. */
export function code(x: number, y: number, size: number): string {
  const corner = (left: number, top: number) =>
    `<path d="M0 0h7v7H0zM1 1v5h5V1zM2 2h3v3H2z" fill-rule="evenodd" transform="translate(${left} ${top})"/>`
  const dots = Array.from({ length: 441 }, (_, at) => [at % 21, Math.floor(at / 21)] as const)
    .filter(([x, y]) => (x > 7 || (y > 7 && y < 13)) && (x < 13 || y > 7))
    .filter(([x, y]) => (x * x + y * 7 + x * y * 3) % 5 < 2)
    .map(([x, y]) => `M${x} ${y}h1v1h-1z`)
  return `<svg xmlns="http://www.w3.org/2000/svg" x="${x}" y="${y}" width="${size}" height="${size}" viewBox="-2 -2 25 25"><path d="M-2-2h25v25H-2z" fill="#fff"/>${corner(0, 0)}${corner(14, 0)}${corner(0, 14)}<path d="${dots.join('')}"/></svg>`
}

const sample: Record<string, string> = {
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

/** An element as the previews print it. */
function printed({ left, top, width = '0', textAlign, children, ...own }: Box): string {
  const [x, y] = [parseInt(left), parseInt(top)]
  if (own.field === 'qrCode') return code(x, y, parseInt(width))
  const runs = children ?? [own]
  const text = runs.map(run => run.text ?? sample[run.field!] ?? '').join('')
  const { fontSize = '0', color = '', fontWeight } = runs[0]!
  const more = `font-weight="${fontWeight}"${textAlign ? ' text-anchor="middle"' : ''}`
  const size = parseInt(fontSize)
  return words(text, textAlign ? x + parseInt(width) / 2 : x, y + size, size, color, more)
}

export const templates = defineRecords((world): Template[] =>
  designs
    .flatMap(([type, secondType, design, names]) =>
      names.split(' ').map((name, at) => ({ type, secondType, name, ...design(name, at) })),
    )
    .map(({ art, behind = '', elements, ...template }, at) => {
      const id = at + 1
      return {
        ...template,
        id,
        useCount: (at * 37) % 131,
        showUrl: drawn(world, `${id}-preview`, svg(behind + art + elements.map(printed).join(''))),
        url: drawn(world, `${id}-frame`, svg(art)),
        locationJson: JSON.stringify(elements),
        ...(template.type === 2 && {
          colourCode: `background:hsl(${(at % 4) * 70 + 12} 70% 92%)`,
          miniProgramShowUrl: drawn(world, `${id}-head`, svg(art, 400)),
        }),
      }
    }),
)

const row = ({ id, type, secondType, name, showUrl, useCount }: Template) => ({
  id,
  type,
  secondType,
  name,
  showUrl,
  useCount,
})
const newest = (world: World) => world.get(templates).map(row).reverse()
const mostUsed = (world: World) => newest(world).sort((a, b) => b.useCount - a.useCount)

const service = 'erp-manage-config/configShareTemplate'

on.get(`${service}/getHomeList`, ({ world }) => [
  ...newest(world).slice(0, 2),
  ...mostUsed(world)
    .filter(it => it.type === 3)
    .slice(0, 4),
])

on.get(`${service}/getMarketingTool`, ({ world }) => {
  const all = newest(world)
  const strip = (fits: (row: (typeof all)[number]) => boolean) => all.filter(fits).slice(0, 8)
  return {
    hotList: mostUsed(world).slice(0, 8),
    posterList: strip(it => it.type === 3 && Number(it.secondType) < 3005),
    specialList: strip(it => it.type === 2),
    daySignList: strip(it => it.secondType === 3005),
    solarTermList: strip(it => it.secondType === 3008),
  }
})

/** The categories that a user has opened. */
const opened = defineRecords(() => new Set<string>())

on.get(`${service}/app/getDictionaryList`, ({ world, userId }) =>
  categories.map(([code, name]) => ({
    code,
    name,
    isRead: Number(world.get(opened).has(`${userId}-${code}`)),
  })),
)

on.post(`${service}/getPage`, ({ world, userId, params }) => {
  const { type, secondType, orderType } = params
  world.get(opened).add(`${userId}-${secondType}`)
  const rows = Number(orderType) === 2 ? mostUsed(world) : newest(world)
  const fits = (wanted: unknown, value: unknown) => !wanted || String(wanted) === String(value)
  return getPage(
    rows.filter(it => fits(type, it.type) && fits(secondType, it.secondType)),
    params,
  )
})

on.get(`${service}/getDetails/{id}`, call => {
  const { world, params } = call
  const template = world.get(templates).find(it => it.id === Number(params.id))
  if (!template) throw new ApiError('A0400', '模板不存在')
  const { id: businessId, name: title, showUrl: picUrl } = template
  const { shareId, storeName } = createShare(call, { businessType: 30, businessId, title, picUrl })
  return {
    ...template,
    shareId,
    storeQRCode: drawn(world, 'store-code', code(0, 0, 300)),
    storeName,
    storeDescribe: '每台车都有检测报告',
  }
})
