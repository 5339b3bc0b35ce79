import { on, ApiError, type ApiCall } from '../api'
import { getCar, toCarRow } from '../records/carViews'
import { now } from '../records/log'
import { staff } from '../records/institution'
import { getQuotation } from '../records/quotations'
import { createShare, shares } from '../records/shares'
import { defineRecords, type World } from '../world'
import { box, code, drawn, letters, lines, svg, words } from './posters'
import { ticketOf, ticketRow } from './tickets'

const service = 'erp-manage-vehicle/share'

/** The frames and texts that are laid over the photos of one car: 1 on each tile of a grid, 4 on a whole poster. */
export const frames = defineRecords(world => [
  {
    id: 901,
    type: 1,
    name: '蓝色边框',
    url: drawn(
      world,
      'grid-frame',
      svg('<path d="M0 0h750v750H0zM24 24v560h702V24z" fill="#1e6fff" fill-rule="evenodd"/>', 750),
    ),
    locationJson: JSON.stringify([
      box(24, 392, { field: 'name', width: '452px', ...lines(1), ...letters(26, '#fff', 700) }),
      box(24, 408, {
        field: 'suggestedSellingPrice',
        ...letters(30, '#ffe27a', 700),
        matchField: { field: 'newCarGuidePrice', marginLeft: '12px', ...letters(20, '#fff') },
      } as object),
    ]),
  },
  { id: 902, type: 1, name: '读不出的模板', locationJson: '{' },
  ...[
    ['精品车源', '#20242b'],
    ['好车推荐', '#1e6fff'],
  ].map(([name, colour], at) => ({
    id: 911 + at,
    type: 4,
    name,
    pictureCount: 3,
    url: drawn(
      world,
      `splice-frame-${at}`,
      svg(
        `<path d="M0 0h750v1334H0zM30 180v420h690V180zM30 620v200h335V620zM385 620v200h335V620z" fill="${colour}" fill-rule="evenodd"/>` +
          words(name!, 375, 120, 64, '#fff', 'text-anchor="middle" font-weight="700"'),
      ),
    ),
    locationJson: JSON.stringify([
      box(30, 180, { field: 'firstImage', width: '690px', height: '420px' }),
      box(30, 620, { field: 'secondImage', width: '335px', height: '200px' }),
      box(385, 620, { field: 'thirdImage', width: '335px', height: '200px' }),
      box(40, 850, { field: 'name', width: '670px', ...lines(2), ...letters(36, '#fff', 700) }),
      box(40, 960, { field: 'registrationDate', ...letters(28, '#fff') }),
      box(300, 960, { field: 'drivenDistance', ...letters(28, '#fff') }),
      box(40, 1020, {
        children: [
          { text: '新车指导价', ...letters(26, '#fff') },
          { field: 'newCarGuidePrice', ...letters(26, '#fff') },
        ],
      }),
      box(40, 1070, {
        children: [
          { text: '特惠价 ', ...letters(30, '#ffe27a') },
          { field: 'suggestedSellingPrice', ...letters(56, '#ffe27a', 700) },
        ],
      }),
      box(40, 1210, { field: 'storeName', width: '480px', ...lines(1), ...letters(30, '#fff') }),
      box(40, 1255, { field: 'sharerPhone', ...letters(26, '#fff') }),
      box(540, 1110, { field: 'qrCode', width: '170px', height: '170px' }),
    ]),
  })),
])

/** Each record has a code of its own, and each mini program another one. */
function codePicture(world: World, busId: unknown, platform: unknown): string {
  const size = 300
  const own = `<text x="150" y="298" font-size="12" text-anchor="middle">${busId}</text>`
  const mark = platform === 'dy' ? '#111' : '#07c160'
  const art = `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}">${code(0, 0, size)}<circle cx="150" cy="150" r="34" fill="${mark}" stroke="#fff" stroke-width="8"/>${own}</svg>`
  return drawn(world, `code-${busId}-${platform}`, art)
}

/** What each kind of share is called, and the picture that it carries. */
function subjectOf(call: ApiCall, businessType: number): { title: string; picUrl: string } {
  const { world, userId, params } = call
  if ([1, 7, 8, 13, 15].includes(businessType)) {
    const { name, firstImage = '' } = toCarRow(world, getCar(call, params.businessId))
    return { title: name, picUrl: firstImage }
  }
  if (businessType === 6) {
    const { firstImage = '' } = toCarRow(world, getCar(call, getQuotation(call, params.businessId).vehicleId))
    return { title: '报价单', picUrl: firstImage }
  }
  if ([9, 10, 14].includes(businessType)) {
    const { carName, carImageUrl = '' } = ticketRow(world, ticketOf(call, params.businessId))
    return { title: carName, picUrl: carImageUrl }
  }
  const { nickname, avatar } = world.get(staff).find(it => it.id === userId)!
  const titles: Record<number, string> = { 2: `${nickname}的名片`, 11: '分享排行榜' }
  return { title: titles[businessType] ?? '微店', picUrl: businessType === 2 ? String(avatar ?? '') : '' }
}

on.get(`${service}/getShareInfo`, call => {
  const businessType = Number(call.params.businessType)
  const info = createShare(call, {
    businessType,
    businessId: call.params.businessId ?? '',
    ...subjectOf(call, businessType),
  })
  return {
    ...info,
    arcodeUrl: codePicture(call.world, info.shareId, 'wx'),
    templateList: businessType === 1 ? call.world.get(frames) : [],
  }
})

on.post(`${service}/getQrCode`, ({ world, params }) => {
  if (!world.get(shares).some(it => it.shareId === Number(params.busId)))
    throw new ApiError('A0400', '分享记录不存在')
  return codePicture(world, params.busId, params.qrCodeType)
})

on.put(`${service}/shareSucceed`, ({ world, params }) => {
  const { path, shareId, templateId, templateType } = params
  const share = world.get(shares).find(it => it.shareId === Number(shareId))
  if (!share) throw new ApiError('A0400', '分享记录不存在')
  share.reports.push({ path, templateId, templateType, time: now() })
})
